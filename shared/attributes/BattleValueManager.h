#pragma once
#include <cstdint>
#include <map>

#include "shared/attributes/PropertyList.h"

// What attributes and skills are worth in battle. The player's own battle value comes from the server; this
// one is for everything that grows: what a pet adds, what the next star would.
namespace layer::BattleValueManager {

using SkillLevels = std::map<int64_t, int64_t>;  // by skill

int64_t battleValue(
    const PropertyList& properties, const SkillLevels& skills = {}, const SkillLevels& skillCorrections = {},
    const SkillLevels& buffCorrections = {});

// What those are worth that raise the player's other attributes by a share.
double valueOfShares(const PropertyList& properties);

PropertyList withSingleElements(PropertyList properties);  // "all elements" as the single ones
PropertyList withShares(const PropertyList& properties);   // with what bonds and gods stand for

struct SkillValue {
  double value = 0;
  double fixed = 0;  // counts in full, whatever the player's ratios are
};
SkillValue valueOfSkill(int64_t skillId, int64_t level);
SkillValue valueOfSkillCorrection(int64_t skillId);
SkillValue valueOfBuffCorrection(int64_t skillId);

// How much a percent attribute weighs at the player's present strength.
int64_t weightOfPercent(int64_t percentId);

}  // namespace layer::BattleValueManager
