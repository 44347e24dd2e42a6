#pragma once
#include <optional>

#include "schema/BloodlineManager.h"
#include "screens/Screen.h"
#include "screens/ViewSlot.h"
#include "shared/attributes/PropertyList.h"
#include "shared/growth/Growth/AutoRaise.h"
#include "shared/growth/Growth/Raise.h"
#include "shared/growth/Growth/SkillSlots.h"
#include "shared/screens/Sections.h"

// Bloodlines, sorted into types. Each has to be activated once. Then the player feeds it, and its levels
// unlock skills.
namespace layer::BloodlineManager {

inline constexpr int64_t bag = 36;  // holds the materials with which they are fed

LookupResult<msg::Bloodline> find(int64_t id);  // one that is active
const BloodLlineageLevelRow& levelRow(int64_t id, int64_t level);
std::optional<int64_t> skillLevel(int64_t id, int64_t place);  // no value: locked; 0: it can be learnt
SkillOffer skillAt(int64_t id, int64_t place, int64_t level);

Raise nextActivation(int64_t id);
Raise nextLevel(int64_t id, int64_t food = 0);  // with that material alone; 0: with all that it eats
Raise nextSkill(int64_t id, int64_t place);

void activate(int64_t id);
void feed(int64_t id, int64_t item);
void raiseSkill(int64_t id, int64_t place);
extern AutoRaise autoFeeding;
void setAutomaticFood(int64_t id, int64_t item);  // the bloodline and the material for autoFeeding

bool isOpen(const BloodLlineageTypeRow& type);  // for the player's level
bool isOffered(int64_t id);
bool areSkillsRed(int64_t id);
bool isLevelRed(int64_t id);      // it can be activated or fed
bool isBloodlineRed(int64_t id);  // its level or its skills
bool isTypeRed(const BloodLlineageTypeRow& type);
bool isRed();

PropertyList attributes(int64_t id, int64_t level);
PropertyList attributesOfAll();
int64_t battleValueOf(int64_t id);

void openBloodlines(int64_t type = 1, Callback<> back = {});
WayBack wayBackTo(int64_t id);  // leaves the screen, and comes back to that bloodline

// The open screen hears here that bloodlines have changed, and how its requests were answered.
struct View {
  virtual void changed(bool isFeeding) = 0;
  virtual void activated(int64_t id) = 0;
  virtual void fed(int64_t id, bool hasRisen, bool isNextStep) = 0;
  virtual void skillRaised(int64_t id, bool isNew) = 0;
};
inline ViewSlot<View> view;

struct BloodlineVisit {
  int64_t type = 1, id = 0;  // id 0: the first bloodline of the type
};
inline const Screen<BloodlineVisit> BloodlineMainPanel{
    .path = "ui/BloodSourceScript/BloodSourceMainPanel", .chain = 160, .layer = 1};
inline const Screen<> BloodlineFoodPanel{
    .path = "ui/BloodSourceScript/BloodSourceBagPanel", .chain = 200, .layer = 2};
inline const Screen<Sections> BloodlineAttributesPanel{
    .path = Sections::screen, .name = "BloodSourceViewPanel", .chain = 200, .layer = 2};

}  // namespace layer::BloodlineManager
