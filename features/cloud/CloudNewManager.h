/*
 * Offers callers a function that does nothing but call notBuilt().
 */
#pragma once
#include "core/notBuilt.h"

namespace CloudNewManager {

inline void ShowEntranceAfterRecharge() { notBuilt(); }

}  // namespace CloudNewManager
