#pragma once
#include "core/notBuilt.h"

namespace CloudManager {

inline void ShowEntranceAfterRecharge() { notBuilt(); }

}  // namespace CloudManager
