#pragma once
#include "features/constellations/XZManager.h"
#include "shared/growth/Growth/SkillSlots.h"

// The skills of constellations, whose levels follow from the guards. They work once they are put into holes,
// which all constellations share.
namespace layer::XZManager {

List<SkillOffer> skills(const Constellation&);
List<SkillOffer> GetAllSkill();  // of those that players see

const SkillSlots& skillHoles();
int64_t GetSkillPosInHole(const SkillOffer&);  // 0: it is in none
std::string opensWhen(int64_t hole);
bool canOpenHole(int64_t hole);  // whatever it costs
List<Cost> priceOf(int64_t hole);
bool IsUnlockSkillHolePosRedPoint(int64_t hole);
bool IsUnlockSkillHoleRedPoint();
bool isIdle(const SkillOffer&);  // it could work, and is in no hole
bool IsWearSkillRedPoint();      // an open hole is empty, and there is a skill for it
void offerSeen(int64_t hole);    // its price is no news from then on

void knowHole(const msg::SkillHole&);
void ReqOpenSkillHole(int64_t hole);
void ReqEquipSkill(int64_t hole, const SkillOffer&);
void ReqUnloadSkill(int64_t hole);

inline const Screen<int64_t> XZSkillPanel{
    .path = "ui/XZPanel/XZSkillPanel", .chain = 153, .layer = 1, .later = true};

}  // namespace layer::XZManager
