/*
 * Turns the declared windows into timers for the current day. armAll() goes through the windows,
 * arm() reads the hours from today() and sets calls for the warnings, the start and the end, and
 * tellTurn() passes an opening or closing on. Warnings and openings ask for the hours again when
 * their timer fires, because a lock or a switch can change in between.
 */
#include "shared/activities/OpenWindow.h"

#include "core/EventHandler.h"
#include "core/eventHub.h"
#include "core/timer.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "schema/FunctionFore.h"
#include "shared/activities/Schedule.h"
#include "shared/activities/ServerSwitchManager.h"
#include "shared/activities/WorldServer.h"
#include "shared/guides/GuideManager.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/SpeechManager.h"
#include "shared/start/TimeManager.h"

namespace layer {

List<OpenWindow::Hours> OpenWindow::today() const {
  if (definition_.functionId && GuideManager::isLocked(definition_.functionId)) return {};
  if (definition_.switchId && !ServerSwitchManager::activityIsOpen(definition_.switchId)) return {};
  // The lock and the switch come first, so a feature's own hours can't open a locked activity. An
  // empty list from the feature is final: the schedule isn't asked after it.
  if (definition_.today) return definition_.today();
  List<Hours> all;
  if (CommonUI::todayIsOpen(definition_.functionId))
    for (int64_t number = 1; auto row = FunctionForeData.Get(key(definition_.functionId, number)); ++number)
      all.push_back({row->TimeStart, row->TimeEnd});
  return all;
}

bool OpenWindow::isOpen() const {
  return std::ranges::any_of(today(), [now = timer::timeOfDay()](const Hours& hours) {
    return hours.start <= now && now < hours.end;
  });
}

void OpenWindow::armAll() {
  for (const OpenWindow* window : all()) guarded([&] { window->arm(); });
  TimeManager::atMidnight("OpenWindow", armAll);
}

// An activity that is switched on during the day still opens today.
static const EventHandler switches[]{
    {ServerSwitchManager::changed, OpenWindow::armAll}, {WorldServerManager::changed, OpenWindow::armAll}};

// The tags are the same each time, so that arming the window again replaces the timers that it has.
void OpenWindow::arm() const {
  int64_t calls = 0;
  auto at = [&](int64_t second, Function<void()> call) {
    // The address tells windows apart, the count the calls of one window: with two warnings and
    // one span of hours, the warnings get 1 and 2, the start 3 and the end 4.
    std::string tag = str("OpenWindow ", reinterpret_cast<intptr_t>(this), ' ', ++calls);
    timer::cancelCallAt(tag);
    timer::callAt(second, std::move(call), tag);
  };
  const List<Hours> all = today();
  if (all.empty()) return;
  const auto& warnings = ScriptCallHost::GetGlobalSetupTextParam2(definition_.warnings);
  for (const Hours& hours : all) {
    // Only the first row of the setup is used. With 300 in it and a start at 72000, the notice
    // comes at 71700 and speaks of 5 minutes.
    if (!warnings.empty())
      for (int64_t ahead : warnings[0])
        at(hours.start - ahead, [this, ahead, start = hours.start] {
          const auto all = today();  // it may have been locked or switched off meanwhile
          if (std::ranges::find(all, start, &Hours::start) == all.end()) return;
          CommonNotice::showChannelNotice(
              definition_.notice, ScriptCallHost::phrase(definition_.noticeKey, ahead / 60));
        });
    at(hours.start, [this] { tellTurn(true); });
    at(hours.end, [this] { tellTurn(false); });
  }
}

std::optional<OpenWindow::Turn> turnAt(int64_t second, const List<OpenWindow::Hours>& hours) {
  constexpr int64_t day = 24 * 60 * 60;
  std::optional<OpenWindow::Turn> next;
  for (int64_t i = 0; i < hours.size(); ++i) {
    // Hours that are over count from tomorrow: at second 80000, hours from 36000 to 39600 start in
    // 42400 seconds. Running hours have a toStart of 0 or less and so win over later ones.
    const bool over = hours[i].end < second;
    const int64_t from = over ? second - day : second;
    const OpenWindow::Turn turn{i + 1, hours[i].start - from, hours[i].end - from, over};
    if (!next || turn.toStart < next->toStart) next = turn;
  }
  return next;
}

void OpenWindow::tellTurn(bool open) const {
  if (open && !isOpen()) return;
  if (open && !definition_.sound.empty()) SpeechManager::playSpeech(definition_.sound);
  if (!definition_.event.empty()) eventHub::emit(definition_.event);
  definition_.turned(open);
}

}  // namespace layer
