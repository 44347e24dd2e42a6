#pragma once
#include <cstdint>
#include <map>

#include "schema/SkillManager.h"
#include "screens/Screen.h"
#include "screens/ViewSlot.h"
#include "shared/growth/Growth/Raise.h"

// The skills that the player has learned, and the three bound to the buttons of the battle view.
namespace layer::SkillManager {

inline const Screen<> SkillPanel{.path = "ui/SkillPanel/SkillPanel", .chain = 103};

const std::map<int64_t, msg::Skill>& learnedSkills();  // by index
const std::map<int64_t, int64_t>& skillsBySlot();      // slot to index; 0 for an empty slot
inline constexpr int64_t places[] = {1, 2, 3};
int64_t skillInSlot(int64_t slot);  // the skill there; 0 for none
int64_t slotOpensAt(int64_t slot);  // the player's level
bool isEmpty(int64_t slot);         // it is open, and has no skill

Raise nextRaise(int64_t index);  // its next level
void raiseSkill(int64_t index);
void raiseAllSkills();                        // whatever can be raised
bool isActive(const msg::Skill& skill);       // it can be raised and put on a button
void bindSkill(int64_t slot, int64_t index);  // if it can't be put there, the player reads why

bool canRaiseSkill();               // any skill can be raised now
bool canRaiseSkill(int64_t index);  // this one can
bool isRed();                       // a skill can be raised, or a slot is empty
void updateMainMenuTip();
int64_t skillScore();

// The skill screen.
struct View {
  virtual void refreshSkillList() {}
  virtual void refreshBoundSkills() {}

 protected:
  ~View() = default;
};
inline ViewSlot<View> view;

}  // namespace layer::SkillManager
