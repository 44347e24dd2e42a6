#pragma once
#include "features/constellations/ConstellationManager.h"
#include "shared/growth/Growth/SkillSlots.h"

// The skills of constellations, whose levels follow from the guards. They work once they are put into holes,
// which all constellations share.
namespace layer::ConstellationManager {

List<SkillOffer> skills(const Constellation&);
List<SkillOffer> allSkills();  // of those that players see

const SkillSlots& skillHoles();
int64_t holeOf(const SkillOffer&);  // 0: it is in none
std::string opensWhen(int64_t hole);
bool canOpenHole(int64_t hole);  // whatever it costs
List<Cost> priceOf(int64_t hole);
bool lockedHoleIsRed(int64_t hole);
bool lockedHolesAreRed();
bool isIdle(const SkillOffer&);    // it could work, and is in no hole
bool emptyHolesAreRed();           // an open hole is empty, and there is a skill for it
void markOfferSeen(int64_t hole);  // its price is no news from then on

void setHole(const msg::SkillHole&);
void openHole(int64_t hole);
void insertSkill(int64_t hole, const SkillOffer&);
void removeSkill(int64_t hole);

inline const Screen<int64_t> ConstellationSkillPanel{
    .path = "ui/XZPanel/XZSkillPanel", .chain = 153, .layer = 1, .later = true};

}  // namespace layer::ConstellationManager
