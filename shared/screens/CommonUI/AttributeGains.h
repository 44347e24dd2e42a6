#pragma once
#include <cstdint>
#include <string>

#include "core/List.h"
#include "host/Node.h"

// What a step of growth adds, in words. Tables list attributes as rows of a number and a value.
namespace layer::CommonUI {

using AttributeRows = List<List<int64_t>>;

// The shares against races that are at a disadvantage, one in a line; other attributes aren't told.
std::string raceBonusText(const AttributeRows& attributes, bool isTalent);

int64_t attributeGain(const AttributeRows& before, int64_t attribute, int64_t value);  // what it has gained
std::string lastGainText(const AttributeRows& now, const AttributeRows& before);

struct GainTexts {
  Node race, name, value;
  Node attribute;  // what the name and the value stand on
};
void showFirstGain(
    const AttributeRows& now, const AttributeRows& before, const GainTexts& texts);  // the first

}  // namespace layer::CommonUI
