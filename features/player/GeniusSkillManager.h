#pragma once
#include <cstdint>

#include "core/notBuilt.h"
#include "host/Callback.h"

namespace GeniusSkillManager {

inline void UpdateRedPoint(int64_t /*kind*/) { notBuilt(); }
inline void UpdateNewSkillRedPoint(int64_t /*kind*/, bool /*on*/) { notBuilt(); }
inline bool CheckSkillBranchRedPoint() { return notBuilt(); }
inline bool CheckGeniusRedPoint() { return notBuilt(); }

inline void AutoFindPosEquipSkill(int64_t /*slot*/) {
  notBuilt();
}  // puts that slot's skill into a free place
inline int64_t GetSkillInfoBySkillIndex(int64_t /*slot*/) { return notBuilt(); }  // the skill; 0 without one

inline void InitSkill() { notBuilt(); }    // the bar shows the player's own skills again
inline void EnterResult() { notBuilt(); }  // the player has entered a map
inline void RequestOpenGeniusSkillMainPanel(int64_t /*page*/ = 0, Callback<> back = {}) {
  notBuilt();
  back();  // there is nothing to look at
}

}  // namespace GeniusSkillManager
