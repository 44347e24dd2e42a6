#pragma once
#include <cstdint>
#include <string>

#include "config/Table.h"
#include "core/List.h"
#include "host/Node.h"

struct FateLevelRow;

// Texts about attributes and growth. Attributes are rows of an id and a value, as the tables hold them.
namespace CommonUI {

using AttributeRows = List<List<int64_t>>;

std::string AttributeID(const AttributeRows& attributes, bool isTalent);  // the bonuses against other races
int64_t AttributeList(const AttributeRows& before, int64_t id, int64_t value);     // what it has gained
std::string AttributeComm(const AttributeRows& now, const AttributeRows& before);  // the last gain
struct GainTexts {
  Node race, name, value;  // a bonus against a race takes the first alone
  Node attribute;          // holds the other two
};
void AttributeText(
    const AttributeRows& now, const AttributeRows& before,
    const GainTexts& texts);  // the first

int64_t AttCareer();  // the player's, without its tier
bool CanPower();      // the player holds a fate stone
std::string CurrertPhocho(int64_t career, int64_t cloakLevel);
Found<FateLevelRow> FateLevelID(int64_t id);  // the next one, or the last

}  // namespace CommonUI
