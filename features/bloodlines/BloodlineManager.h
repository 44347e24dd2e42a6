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

// Bloodlines, in types. Each is activated once and fed from level to level, and its levels unlock skills.
namespace layer::BloodlineManager {

inline constexpr int64_t bag = 36;  // of what they are fed

LookupResult<msg::Bloodline> find(int64_t id);  // one that is active
const BloodLlineageLevelRow& levelRow(int64_t id, int64_t level);
std::optional<int64_t> skillLevel(int64_t id, int64_t place);  // nothing: locked; 0: it can be learnt
SkillOffer skillAt(int64_t id, int64_t place, int64_t level);

Raise nextActivation(int64_t id);
Raise nextLevel(int64_t id, int64_t food = 0);  // by one kind of its materials, or by all
Raise nextSkill(int64_t id, int64_t place);

void activate(int64_t id);
void feed(int64_t id, int64_t item);
void raiseSkill(int64_t id, int64_t place);
extern AutoRaise autoFeeding;
void setAutomaticFood(int64_t id, int64_t item);  // what it goes on with

bool isOpen(const BloodLlineageTypeRow& type);  // to the player
bool isOffered(int64_t id);
bool areSkillsRed(int64_t id);
bool isLevelRed(int64_t id);      // it can be activated or fed
bool isBloodlineRed(int64_t id);  // any of them
bool isTypeRed(const BloodLlineageTypeRow& type);
bool isRed();

PropertyList attributes(int64_t id, int64_t level);
PropertyList attributesOfAll();
int64_t battleValueOf(int64_t id);

void openBloodlines(int64_t type = 1, Callback<> back = {});
WayBack wayBackTo(int64_t id);  // around jumps

// The open screen hears what the server tells, and what became of its requests for a bloodline.
struct View {
  virtual void changed(bool isFeeding) = 0;
  virtual void activated(int64_t id) = 0;
  virtual void fed(int64_t id, bool hasRisen, bool isNextStep) = 0;
  virtual void skillRaised(int64_t id, bool isNew) = 0;
};
inline ViewSlot<View> view;

struct BloodlineVisit {
  int64_t type = 1, id = 0;  // 0: its first bloodline
};
inline const Screen<BloodlineVisit> BloodlineMainPanel{
    .path = "ui/BloodSourceScript/BloodSourceMainPanel", .chain = 160, .layer = 1};
inline const Screen<> BloodlineFoodPanel{
    .path = "ui/BloodSourceScript/BloodSourceBagPanel", .chain = 200, .layer = 2};
inline const Screen<Sections> BloodlineAttributesPanel{
    .path = Sections::screen, .name = "BloodSourceViewPanel", .chain = 200, .layer = 2};

}  // namespace layer::BloodlineManager
