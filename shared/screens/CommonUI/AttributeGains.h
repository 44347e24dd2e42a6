#pragma once
#include <cstdint>
#include <string>

#include "core/List.h"
#include "host/Node.h"

// What a step of growth adds, in words. Tables list attributes as rows of a number and a value.
namespace layer::CommonUI {

using AttributeRows = List<List<int64_t>>;

// Bonuses against races that are at a disadvantage, each in a line of its own. Other attributes are left out.
std::string raceBonusText(const AttributeRows& attributes, bool isTalent);

// How much the attribute has risen, if it has this value now.
int64_t attributeGain(const AttributeRows& before, int64_t attribute, int64_t value);
std::string lastGainText(const AttributeRows& now, const AttributeRows& before);

struct GainTexts {
  Node race, name, value;
  Node attribute;  // holds the name and the value; it hides without a gain, and for a bonus against races
};
// Writes the first attribute that has risen.
void showFirstGain(const AttributeRows& now, const AttributeRows& before, const GainTexts& texts);

}  // namespace layer::CommonUI
