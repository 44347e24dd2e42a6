#include "features/activities/Gathering.h"

#include "config/Table.h"
#include "core/timer.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "schema/FunctionFore.h"

namespace layer {

using ScriptCallHost::phrase;

Gathering::Gathering(Definition definition, std::source_location at)
    : definition_(definition),
      window_({
          .functionId = definition.gate.functionId,
          .switchId = definition.gate.switchId,
          .today = [this] { return today(); },
      }),
      entry_(
          {.name = definition.name,
           .gate = definition.gate,
           .area = MainMenuEntry::strip,
           .shows = [this] { return window_.isOpen() && !definition_.isHere(); },
           .says = [this] { return progressText(); }},
          at) {}

List<OpenWindow::Hours> Gathering::today() const {
  auto row = FunctionForeData.Get(key(definition_.gate.functionId, 1));
  if (!row || !contains(row->Week, timer::dayOfWeek())) return {};
  return {{row->TimeStart, row->TimeEnd}};
}

double Gathering::beginTime(int64_t opened) const {
  return double(opened + ScriptCallHost::GetGlobalSetupParam(definition_.preparation));
}

std::string Gathering::progressText() const {
  const auto hours = today();
  if (hours.empty()) return "";
  const int64_t left = int64_t(beginTime(hours[0].start)) - timer::timeOfDay();
  if (left <= 0) return str(phrase(definition_.begunKey), " ", phrase(definition_.comeKey));
  return str(phrase(definition_.soonKey), " ", phrase(definition_.leftKey, left / 60, left % 60));
}

int64_t unlessOver(int64_t time) {
  const double now = timer::time();
  return double(time) > now || timer::isSameDate(double(time), now) ? time : 0;
}

}  // namespace layer
