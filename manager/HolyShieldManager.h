#pragma once
#include <cstdint>

#include "core/notBuilt.h"
#include "host/Callback.h"
#include "manager/PropertyList.h"

namespace HolyShieldManager {

struct Shield {
  int64_t m_level = 1, m_level_exp = 0;
  int64_t m_stage = 1, m_stage_exp = 0;
};
inline const Shield& AllShieldData() { return notBuilt(); }

// What the last step to a higher rank has changed: the same attributes before and after it.
struct RankUp {
  PropertyList before, after;
};
inline const RankUp& CommonArrivedPanelShowAtt() { return notBuilt(); }

inline bool FuncIsOpen() { return notBuilt(); }
inline bool MainMenuRedPoint() { return notBuilt(); }

// What can be done now: the next level, the next stage, the next level of any skill, the learning of one.
inline bool CanLevelUp() { return notBuilt(); }
inline bool CanGradeUp() { return notBuilt(); }
inline bool SkillCanLevelUp() { return notBuilt(); }
inline bool TheSkillCanActive(int64_t /*skill*/) { return notBuilt(); }

// The pages are 1 level, 2 stage, 3 skills.
inline void OpenMainPanelByIndex(int64_t /*page*/, Callback<> /*back*/ = {}) { notBuilt(); }

}  // namespace HolyShieldManager
