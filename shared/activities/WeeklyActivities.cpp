/*
 * Decides on which weekdays the calendar shows an activity and which activities give way when
 * their times clash. givesWayToNone() compares a time window with the first window of the city war
 * and of the guild contest, on the weekdays that weekdaysInCalendar() gives for these.
 */
#include "shared/activities/WeeklyActivities.h"

#include "schema/FunctionFore.h"
#include "shared/activities/TimedActivity.h"
#include "shared/activities/WorldServer.h"

namespace layer::DailyTaskManager {
namespace {

constexpr int64_t givingWay[] = {battlefield, melee, ashura, ringFight, guildDefence, guildContest};
constexpr int64_t knowingTheirDays[] = {battlefield, ringFight, guildContest, cityWar};

bool clashes(int64_t activityId, int64_t weekday, int64_t start, int64_t end) {
  auto row = FunctionForeData.Get(key(activityId, 1));
  if (!row || !contains(weekdaysInCalendar(*row), weekday)) return false;
  // Windows that merely touch don't clash: 72000 to 75600 leaves room for one from 75600 on.
  return (row->TimeStart < end && start < row->TimeEnd) || (start <= row->TimeStart && row->TimeEnd <= end);
}

}  // namespace

List<int64_t> weekdaysInCalendar(const FunctionForeRow& row) {
  if (row.Oder == 1 && contains(knowingTheirDays, row.ID)) {
    auto own = TimedActivity::of(row.ID).calendar;
    return own ? own() : List<int64_t>{};
  }
  return WorldServerManager::isOpenWorldServer() ? row.WeekUnite : row.Week;
}

bool givesWayToNone(int64_t activityId, int64_t weekday, int64_t start, int64_t end) {
  if (!contains(givingWay, activityId)) return true;
  if (clashes(cityWar, weekday, start, end)) return false;
  // The contest must not be compared with itself, or it would always give way.
  return activityId == guildContest || !clashes(guildContest, weekday, start, end);
}

}  // namespace layer::DailyTaskManager
