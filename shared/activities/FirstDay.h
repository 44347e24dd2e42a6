#pragma once
#include <cstdint>

namespace layer::DailyTaskManager {

// By the schedule. A function may also be open, whatever that says, on the day on which it first opened.
bool isInOpenHours(int64_t functionId);
bool isOpenOnFirstDay(int64_t functionId);  // or it has no schedule

}  // namespace layer::DailyTaskManager
