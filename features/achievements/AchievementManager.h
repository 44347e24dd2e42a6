#pragma once
#include <cstdint>

#include "core/notBuilt.h"

namespace AchievementManager {

inline int64_t QueryAchiState(int64_t /*titleId*/) { return notBuilt(); }  // 0 not owned, 1 owned, 2 worn

inline int64_t mTitleHaved() { return notBuilt(); }                         // the title that the player wears
inline std::string GetPathById(int64_t /*titleId*/) { return notBuilt(); }  // its picture

}  // namespace AchievementManager
