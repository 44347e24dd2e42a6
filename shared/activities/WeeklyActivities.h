#pragma once
#include <cstdint>

#include "core/List.h"

namespace layer {

struct FunctionForeRow;

namespace DailyTaskManager {

// The function ids of the weekly activities for which the schedule has rules of their own.
enum Weekly : int64_t {
  battlefield = 78,
  melee = 95,
  ashura = 101,
  ringFight = 105,
  guildDefence = 186,
  guildContest = 189,
  cityWar = 283,
};

// The weekdays (1 Monday to 7 Sunday) on which the week's calendar shows this time window of an activity.
List<int64_t> weekdaysInCalendar(const FunctionForeRow& row);

// Some weekly activities don't run on a weekday on which their time overlaps with the war for the dragon city
// or the guilds' contest. False if that keeps this one from running; start and end are seconds of the day.
bool givesWayToNone(int64_t activityId, int64_t weekday, int64_t start, int64_t end);

}  // namespace DailyTaskManager
}  // namespace layer
