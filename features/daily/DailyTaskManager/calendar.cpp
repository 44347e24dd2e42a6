/*
 * Builds the list of timed activities for one weekday and keeps the screens in step with the
 * clock. calendar() picks table rows with takesPart and isOn, adjusts the ladder's hours, sorts
 * the entries and marks them if the weekday is today's. awaitNextChange sets a timer for the next
 * start or end and another for midnight, and both run it again before they raise their events. The
 * first timers are set when dayTold arrives.
 */
#include <limits>

#include "core/EventHandler.h"
#include "core/timer.h"
#include "features/activities/SeaFightManager.h"
#include "features/daily/DailyScreenManager.h"
#include "features/daily/DailyTaskManager/DailyTaskManager.h"
#include "features/guild/contest/GuildContestManager.h"
#include "features/ladder/LadderManager.h"
#include "features/wars/border/BorderInvasionManager.h"
#include "shared/activities/Schedule.h"
#include "shared/player/ServerValueManager.h"
#include "shared/start/TimeManager.h"

namespace layer::DailyTaskManager {
namespace {

constexpr int64_t guildContestFunction = 189, ladderFunction = LadderManager::gate.functionId;

bool takesPart(const FunctionForeRow& row) {
  using namespace BorderInvasionManager;
  constexpr int64_t ofBorder[] = {battles, collecting, treasureSnatch};
  if (row.Show.size() < 2 || row.Show[1] != 1 || !CommonUI::showsInWeek(row.ID)) return false;
  if (!isSwitchedOn(row.FunctionID)) return false;
  if (row.ID == SeaFightManager::functionId) return !SeaFightManager::isLocked();
  if (row.ID == ladderFunction) return LadderManager::isUnlocked();
  return !contains(ofBorder, row.ID) || isOpenInSeason();
}

// An entry may first have fixed days, counted from the server's opening. After these its weekdays count.
bool isOn(const FunctionForeRow& row, int64_t weekday) {
  const bool isContest = row.ID == guildContestFunction && row.Oder == 1;
  const auto fixed = isContest ? GuildContestManager::firstContestDays() : row.OpenDay;
  // The day number that the asked weekday has in the current week. If today is day 10 and weekday
  // 3, weekday 5 is day 12 and weekday 1 is day 8.
  const int64_t serverDay = timer::daysSinceOpening() - timer::dayOfWeek() + weekday;
  const bool isFixed = contains(fixed, serverDay);
  // Relies on ascending fixed days, as the last one decides when the weekdays begin to count. With
  // {2, 4}, day 3 is off whatever its weekday, and from day 5 on the weekdays rule.
  const bool isWeekly =
      (fixed.empty() || fixed.back() < serverDay) && contains(weekdaysInCalendar(row), weekday);
  return (isFixed || isWeekly) && givesWayToNone(row.ID, weekday, row.TimeStart, row.TimeEnd);
}

// Between two seasons the ladder has no knockout.
bool isPeakWithoutSeason(int64_t weekday) {
  return LadderManager::seasonStage() == LadderManager::noSeason && LadderManager::isKnockoutDay(weekday);
}

// Needs the entries sorted by start, so that the first one still to come is also the nearest.
void markEntries(List<CalendarEntry>& today) {
  const int64_t now = timer::timeOfDay();
  auto comes = [now](const CalendarEntry& entry) { return now < entry.start; };
  CalendarEntry* next = std::ranges::find_if(today, comes);
  for (auto& entry : today)
    if (entry.start <= now && now < entry.end) {
      entry.mark = CalendarEntry::running;
      // The candidate moves to the entry behind the last running one. That may be the end of the
      // list, hence the check before it is marked.
      next = &entry + 1;
    }
  if (next != today.end() && comes(*next)) next->mark = CalendarEntry::next;
}

// Has the screens drawn anew as soon as an activity begins or ends, and on each new day.
void awaitNextChange() {
  constexpr std::string_view tag = "DailyTaskManager";
  constexpr int64_t never = std::numeric_limits<int64_t>::max();
  int64_t next = never;
  // Strictly later than now: a timer that fires at a start must not be set for the same second
  // again.
  auto turns = [&next, now = timer::timeOfDay()](std::initializer_list<int64_t> seconds) {
    for (int64_t second : seconds)
      if (second > now) next = std::min(next, second);
  };
  for (const auto& row : FunctionForeData.rows()) turns({row.TimeStart, row.TimeEnd});
  // The ladder's knockout hours can differ from those in the table, so the finished entries count
  // too.
  for (const auto& entry : calendar(timer::dayOfWeek())) turns({entry.start, entry.end});
  auto redraw = [] {
    awaitNextChange();
    eventHub::emit(calendarChanged);
    eventHub::emit(activitiesChanged);
  };
  // Cancelled even if nothing follows today, so that no older timer is left.
  timer::cancelCallAt(tag);
  if (next != never) timer::callAt(next, redraw, tag);
  TimeManager::atMidnight(tag, redraw);
}
const EventHandler day{ServerValueManager::dayTold, [] {
                         awaitNextChange();
                         eventHub::emit(calendarChanged);
                       }};

}  // namespace

List<CalendarEntry> calendar(int64_t weekday) {
  List<CalendarEntry> entries;
  for (const auto& row : FunctionForeData.rows()) {
    if (!takesPart(row) || !isOn(row, weekday)) continue;
    CalendarEntry entry{&row, row.TimeStart, row.TimeEnd};
    if (row.ID == ladderFunction) {
      if (isPeakWithoutSeason(weekday)) continue;
      if (LadderManager::isLastWeek())
        if (auto peak = LadderManager::knockoutHours(weekday)) {
          entry.start = peak->start;
          entry.end = peak->end;
        }
    }
    entries.push_back(entry);
  }
  // Only now, as the knockout hours may have moved the ladder. Entries with the same hours keep
  // the table's order.
  std::ranges::stable_sort(entries, {}, [](const auto& entry) { return std::pair(entry.start, entry.end); });
  // Marks compare with the present time of day, which means nothing for another weekday.
  if (weekday == timer::dayOfWeek()) markEntries(entries);
  return entries;
}

}  // namespace layer::DailyTaskManager
