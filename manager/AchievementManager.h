#pragma once
#include <cstdint>

#include "core/notBuilt.h"

namespace AchievementManager {

inline int64_t QueryAchiState(int64_t /*titleId*/) { return notBuilt(); }  // 0 not owned, 1 owned, 2 worn

}  // namespace AchievementManager
