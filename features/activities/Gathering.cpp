/*
 * Joins an opening window and a main menu entry for one activity. Both rest on today(), which
 * reads the hours from the config: the window takes them as they are, and secondsLeft() counts to
 * the beginning, which follows the opening by the preparation time.
 */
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
           .state = [this] { return phrase(secondsLeft() > 0 ? definition_.soonKey : definition_.begunKey); },
           .says =
               [this] {
                 // 125 seconds left are passed as 2 and 5, minutes and seconds.
                 const int64_t left = secondsLeft();
                 return left > 0 ? phrase(definition_.leftKey, left / 60, left % 60)
                                 : phrase(definition_.comeKey);
               }},
          at) {}

List<OpenWindow::Hours> Gathering::today() const {
  auto row = FunctionForeData.Get(key(definition_.gate.functionId, 1));
  // No row, or another weekday, means no hours today.
  if (!row || !contains(row->Week, timer::dayOfWeek())) return {};
  return {{row->TimeStart, row->TimeEnd}};
}

double Gathering::beginTime(int64_t opened) const {
  return double(opened + ScriptCallHost::GetGlobalSetupParam(definition_.preparation));
}

int64_t Gathering::secondsLeft() const {
  const auto hours = today();
  // Opening at 72000 with 300 seconds of preparation gives 200 left at 72100. It turns negative
  // after the beginning.
  return hours.empty() ? 0 : int64_t(beginTime(hours[0].start)) - timer::timeOfDay();
}

int64_t unlessOver(int64_t time) {
  const double now = timer::time();
  // A time earlier today is kept.
  return double(time) > now || timer::isSameDate(double(time), now) ? time : 0;
}

}  // namespace layer
