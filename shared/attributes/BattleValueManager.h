#pragma once
#include <cstdint>
#include <map>

#include "shared/attributes/PropertyList.h"

// What attributes and skills are worth in battle. The player's own battle value comes from the server; here
// the game works out what single things add to it, such as a pet, or would add, such as the next star.
namespace layer::BattleValueManager {

using SkillLevels = std::map<int64_t, int64_t>;  // by skill

int64_t battleValue(
    const PropertyList& properties, const SkillLevels& skills = {}, const SkillLevels& skillCorrections = {},
    const SkillLevels& buffCorrections = {});

// What the percent attributes among these are worth: they raise other attributes of the player by a share.
double valueOfPercents(const PropertyList& properties);

// Replaces the attributes for all elements by those of the single elements.
PropertyList withSingleElements(PropertyList properties);
// Some attributes raise what all pets, mounts and the like of a kind add, by a share. This adds the
// attributes that result (Growable::Definition::shares).
PropertyList withShares(const PropertyList& properties);

struct SkillValue {
  double value = 0;
  double fixed = 0;  // added as it is; `value` is first multiplied by a ratio that the server tells
};
SkillValue valueOfSkill(int64_t skillId, int64_t level);
SkillValue valueOfSkillCorrection(int64_t skillId);
SkillValue valueOfBuffCorrection(int64_t skillId);

// The weight of a percent attribute, by the player's present strength in what it
// raises. Others call this by name.
int64_t weightOfPercent(int64_t percentId);

}  // namespace layer::BattleValueManager
