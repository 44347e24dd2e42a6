/*
 * Both calls go straight to notBuilt(), and the gain isn't read.
 */
#pragma once
#include "core/notBuilt.h"

namespace RechargerManager {

inline void ShowEntranceAfterRecharge() { notBuilt(); }
inline void openGetVipExpPanel(int64_t /*gain*/) { notBuilt(); }

}  // namespace RechargerManager
