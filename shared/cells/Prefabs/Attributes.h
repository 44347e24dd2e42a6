#pragma once
#include <cstdint>
#include <string>

// Texts and icons for attributes, skills and heroes.
namespace layer::Prefabs {

// An attribute's value as players read it. Some are percentages: the server tells them in 1/10000, or as a
// value v that shows as v / (10000 + v).
std::string attributeValueText(int64_t attributeId, int64_t value);
// The same without the "%", for texts that have it; but of the latter kind a fraction, such as 0.5 for 50%.
double attributeNumber(int64_t attributeId, int64_t value);

enum SkillType { skill = 1, skillCorrection, attribute };
std::string skillIcon(int64_t type, int64_t id);

std::string starsText(int64_t stars);
std::string raceName(int64_t race);
std::string heroTypeName(int64_t type);
int64_t heroPiecesNeeded(int64_t heroId);  // how many pieces make the hero
int64_t mountPiecesNeeded(int64_t mountId);

}  // namespace layer::Prefabs
