#pragma once
#include <cstdint>

namespace layer::DailyTaskManager {

// Whether a function is open right now: by its schedule, or all day on the day on which it first opened for
// the player, if its row in FunctionFore grants that day (FirstTime).
bool isInOpenHours(int64_t functionId);
// Whether today is that first day. A function without a schedule is always open.
bool isOpenOnFirstDay(int64_t functionId);

}  // namespace layer::DailyTaskManager
