#pragma once
#include <cstdint>
#include <string>

// Texts and icons for attributes, skills and heroes.
namespace layer::Prefabs {

// An attribute's value as players read it: some are percentages, which the server tells in 1/10000.
std::string attributeValueText(int64_t attributeId, int64_t value);
double attributeNumber(int64_t attributeId, int64_t value);  // without the "%", for texts that have it

enum SkillType { skill = 1, skillCorrection, attribute };
std::string skillIcon(int64_t type, int64_t id);

std::string starsText(int64_t stars);
std::string raceName(int64_t race);
std::string heroTypeName(int64_t type);
int64_t heroPiecesNeeded(int64_t heroId);  // how many pieces make the hero
int64_t mountPiecesNeeded(int64_t mountId);

}  // namespace layer::Prefabs
