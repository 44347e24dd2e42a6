/*
 * Gives other code one function to call for a red point update, by kind.
 */
#pragma once
#include <cstdint>

#include "core/notBuilt.h"

namespace GeniusSkillManager {

inline void UpdateRedPoint(int64_t /*kind*/) { notBuilt(); }

}  // namespace GeniusSkillManager
