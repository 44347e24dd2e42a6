#pragma once
#include <cstdint>

#include "core/List.h"

namespace layer {

struct FunctionForeRow;

namespace DailyTaskManager {

// The functions of the weekly activities that the schedule knows by themselves.
enum Weekly : int64_t {
  battlefield = 78,
  melee = 95,
  ashura = 101,
  ringFight = 105,
  guildDefence = 186,
  guildContest = 189,
  cityWar = 283,
};

// On which the week's calendar shows that window of an activity.
List<int64_t> weekdaysInCalendar(const FunctionForeRow& row);

// Some weekly activities give way to the war for the dragon city and to the guilds' contest when their times
// of that weekday overlap: whether this one may run then.
bool givesWayToNone(int64_t activityId, int64_t weekday, int64_t start, int64_t end);

}  // namespace DailyTaskManager
}  // namespace layer
