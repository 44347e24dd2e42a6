#pragma once
#include "screens/Screen.h"
#include "shared/attributes/PropertyList.h"
#include "shared/growth/Growth/AutoRaise.h"
#include "shared/growth/Growth/Raise.h"
#include "shared/growth/Growth/SkillSlots.h"
#include "shared/screens/BreakDown.h"
#include "shared/screens/gates.h"

// The holy shield: its level is fed with items, its stage rises press by press and shows as a rank with
// stars, and its skills are learnt and raised.
namespace layer::HolyShieldManager {

struct Shield {
  int64_t m_level = 1, m_level_exp = 0;
  int64_t m_stage = 1, m_stage_exp = 0;
};
const Shield& shield();

// The same attributes before and after a step.
struct AttributeChange {
  PropertyList before, after;
};
const AttributeChange& lastRankUp();
AttributeChange nextPressGives();  // the next press that raises the stage
PropertyList levelGives(int64_t level);
int64_t battleValue();

inline constexpr Gate gate{.functionId = 308, .switchId = 252};
inline constexpr int64_t functionOfStages = 309, functionOfSkills = 310;

// The pages of its screen.
enum Tab : int64_t { levels = 1, stages, skills };

inline bool isUnlocked() { return gate.isOpen(); }
bool isAnyRed();

// Whether the player can do this now. Red dots show it. For a stage only the first of its items counts.
bool canRaiseLevel();
bool canRaiseStage();
bool canRaiseSkill();
bool canLearnSkill(int64_t skill);

Raise nextLevel();
Raise nextStage();  // one press of many that a stage takes
Raise nextSkill(int64_t skill);
int64_t stageExp();      // how much experience such a press gives
bool canBuyStageFood();  // bound diamonds can take the place of missing items
bool buysStageFood();    // the player has allowed that
void setBuysStageFood(bool on);
int64_t rankOfNextLook();  // the rank at which it looks different; 0: it keeps its looks
int64_t nextRankStage();   // the stage that completes the next rank; 0: there is none

struct SkillEntry {
  SkillOffer now, next;  // no next one at the highest level
};
// The skills that the player has learnt or can learn, and those that always show; with `all` every skill.
List<SkillEntry> skillEntries(bool all = false);

void raiseLevel();
void raiseStage();
void raiseSkill(int64_t skill);
extern AutoRaise autoLevelUp, autoStageUp;

void openAt(int64_t page, Callback<> back = {});
Callback<> reopening(Tab page);  // opens that page again after a detour
void openBreakDown();            // for books of skills that are at their highest level

inline constexpr std::string_view changed = "ShieldPlayerBaseRedPoint";

inline const Screen<int64_t> HolyShieldMainPanel{
    .path = "ui/HolyShieldScript/HolyShieldMainPanel", .chain = 140, .layer = 1};
inline const Screen<BreakDown> HolyShieldBreakDownPanel{
    .path = BreakDown::screen, .name = "HolyShieldResolvePanel", .chain = 200, .layer = 2};

}  // namespace layer::HolyShieldManager
