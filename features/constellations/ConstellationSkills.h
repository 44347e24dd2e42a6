#pragma once
#include "features/constellations/ConstellationManager.h"
#include "shared/growth/Growth/SkillSlots.h"

// Each constellation has skills, whose levels depend on its guards. A skill works once the player has put it
// into a hole. All constellations share the holes.
namespace layer::ConstellationManager {

List<SkillOffer> skills(const Constellation&);
List<SkillOffer> allSkills();  // of all constellations that the player sees

const SkillSlots& skillHoles();
int64_t holeOf(const SkillOffer&);    // 0: it is in none
std::string opensWhen(int64_t hole);  // what a locked hole needs, as text
bool canOpenHole(int64_t hole);       // all that it needs is reached, but for its price
List<Cost> priceOf(int64_t hole);
bool lockedHoleIsRed(int64_t hole);
bool lockedHolesAreRed();
bool isIdle(const SkillOffer&);    // the player has the skill, and it is in no hole
bool emptyHolesAreRed();           // an open hole is empty, and a skill is idle
void markOfferSeen(int64_t hole);  // the player has read the hole's price: its red dot doesn't come back

void setHole(const msg::SkillHole&);
void openHole(int64_t hole);
void insertSkill(int64_t hole, const SkillOffer&);
void removeSkill(int64_t hole);

inline const Screen<int64_t> ConstellationSkillPanel{
    .path = "ui/XZPanel/XZSkillPanel", .chain = 153, .layer = 1, .later = true};

}  // namespace layer::ConstellationManager
