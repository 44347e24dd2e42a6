#pragma once
#include <cstdint>
#include <string>

#include "host/Node.h"

// Amounts and costs as every screen writes them.
namespace Prefabs {

std::string formatNumberStr(int64_t number, int64_t from = 100000);  // "12万"

// "3/5" or "5", green when it is enough.
std::string getCostStr(int64_t needs, int64_t owns, bool withOwn = false, bool swapsColours = false);
void formatCostStr(Node text, int64_t needs, int64_t owns, bool withOwn = false);
void formatCostCoinStr(Node text, int64_t coinType, int64_t needs, bool withOwn = false);

int64_t getHeroSyntCount(int64_t heroId);  // the pieces that make a hero
int64_t getMountSyntCount(int64_t mountId);

}  // namespace Prefabs
