#pragma once
#include <cstdint>
#include <string>

// Attributes, skills and heroes in words and icons.
namespace layer::Prefabs {

// An attribute's value as players read it: some attributes are shares.
std::string attributeValueText(int64_t attributeId, int64_t value);
double attributeNumber(int64_t attributeId, int64_t value);  // for a text that has its own "%"

enum SkillType { skill = 1, skillCorrection, attribute };
std::string skillIcon(int64_t type, int64_t id);

std::string starsText(int64_t stars);
std::string raceName(int64_t race);
std::string heroTypeName(int64_t type);
int64_t heroPiecesNeeded(int64_t heroId);  // of its pieces, to make it
int64_t mountPiecesNeeded(int64_t mountId);

}  // namespace layer::Prefabs
