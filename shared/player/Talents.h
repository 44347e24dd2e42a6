#pragma once
#include <cstdint>

#include "core/Module.h"
#include "core/StoredCall.h"
#include "host/Callback.h"
#include "shared/equipment/EquipScreens.h"
#include "shared/notices/say.h"

// Calls the feature of talents and of the skill bar, which others bring along. Without it only openPage()
// does something.
namespace layer::Talents {

inline void refreshDot(int64_t kind) { callFeature("GeniusSkillManager.UpdateRedPoint", {kind}); }
inline void setNewSkillDot(int64_t kind, bool on) {
  callFeature("GeniusSkillManager.UpdateNewSkillRedPoint", {kind, on});
}
inline bool skillsAreRed() { return callFeature("GeniusSkillManager.CheckSkillBranchRedPoint").truth(); }
inline bool areRed() { return callFeature("GeniusSkillManager.CheckGeniusRedPoint").truth(); }

inline int64_t skillAt(int64_t slot) {  // the skill; 0 without one
  return callFeature("GeniusSkillManager.GetSkillInfoBySkillIndex", {slot}).whole();
}

// The bar shows the skills of the player again, and no longer those of a chariot.
inline void showOwnSkills() { callFeature("GeniusSkillManager.InitSkill"); }
inline void enteredMap() { callFeature("GeniusSkillManager.EnterResult"); }
// Without its screen the skills still stand among the pages of the character.
inline void openPage(int64_t page = 0, Callback<> back = {}) {
  if (callIfThere("GeniusSkillManager.RequestOpenGeniusSkillMainPanel", page, asValue(back))) return;
  constexpr int64_t talents = 2;
  if (page != talents) return EquipScreens::openCareerPage(2, true, std::move(back));
  say("AutoExport613");
  back();
}

}  // namespace layer::Talents
