/*
 * Offers two set-up calls for daily data, whose flags default to false.
 */
#pragma once
#include "core/notBuilt.h"

namespace DailyTaskManager {

inline void InitTaskData(bool /*refresh*/ = false) { notBuilt(); }
inline void InitCalendarData(bool /*reset*/ = false) { notBuilt(); }

}  // namespace DailyTaskManager
