#pragma once
#include <cstdint>

#include "core/notBuilt.h"
#include "host/Node.h"

namespace AchievementManager {

inline int64_t QueryAchiState(int64_t /*titleId*/) { return notBuilt(); }  // 0 not owned, 1 owned, 2 worn

inline int64_t mTitleHaved() { return notBuilt(); }                         // the title that the player wears
inline std::string GetPathById(int64_t /*titleId*/) { return notBuilt(); }  // its picture

// The title as its table shows it, a picture or an effect: in an image that is there, or as a node of its
// own.
inline bool showTitle(Node /*image*/, int64_t /*titleId*/) { return notBuilt(); }  // false: it can't be shown
inline Node CreateTitle(int64_t /*titleId*/, Node /*parent*/, double /*scale*/ = 1) { return notBuilt(); }

}  // namespace AchievementManager
