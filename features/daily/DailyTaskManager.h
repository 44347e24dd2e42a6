#pragma once
#include <cstdint>
#include <string>

#include "core/notBuilt.h"
#include "shared/activities/FirstDay.h"

namespace DailyTaskManager {

inline void InitTaskData(bool /*refresh*/ = false) { notBuilt(); }
inline void InitCalendarData(bool /*reset*/ = false) { notBuilt(); }

// A function has opened, or several have: its task may be done now.
inline void RefreshStateByOpenID(int64_t /*functionId*/ = 0) { notBuilt(); }

// When an activity of the daily list is open, as it reads there.
inline std::string ReturnOpenTimeStr(int64_t /*id*/, bool /*withEnds*/ = false) { return notBuilt(); }

// Some weekly activities give way to the war for the dragon city and to the guilds' contest when their times
// of that weekday overlap: whether this one may run then.
bool CheckActivityNoConfilict(int64_t activityId, int64_t weekday, int64_t start, int64_t end);

}  // namespace DailyTaskManager
