#pragma once
#include "core/notBuilt.h"

namespace RechargerManager {

inline void ShowEntranceAfterRecharge() { notBuilt(); }

}  // namespace RechargerManager
