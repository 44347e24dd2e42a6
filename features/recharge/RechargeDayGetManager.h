/*
 * Passes its one call, CrossDayReset, straight to notBuilt() and nothing else.
 */
#pragma once
#include "core/notBuilt.h"

namespace RechargeDayGetManager {

inline void CrossDayReset() { notBuilt(); }

}  // namespace RechargeDayGetManager
