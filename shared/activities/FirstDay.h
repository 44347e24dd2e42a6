#pragma once
#include <cstdint>

namespace layer::DailyTaskManager {

// Whether a function is open right now. One whose row in FunctionFore has FirstTime is also open all day when
// it has first opened for the player that day, or while the server says so.
bool isInOpenHours(int64_t functionId);
// Whether today is that first day. Also true for a function without a schedule, which is always open.
bool isOpenOnFirstDay(int64_t functionId);

}  // namespace layer::DailyTaskManager
