#pragma once
#include <cstdint>
#include <string>

#include "host/Node.h"

// Costs as every screen writes them.
namespace layer::Prefabs {

// "3/5", green when it is enough and else red, or exchanged; without what the player owns "5", which stays as it is.
std::string costAsText(int64_t needs, int64_t owns, bool withOwn = true, bool exchanged = false);
void showCost(Node text, int64_t needs, int64_t owns, bool withOwn = true);
void showCurrencyCost(Node text, int64_t currency, int64_t needs, bool withOwn);

}  // namespace layer::Prefabs
