#pragma once
#include <cstdint>
#include <string>

#include "host/Node.h"

// Writes costs the same way on every screen.
namespace layer::Prefabs {

// "3/5" for a player who owns 3 of the 5 that they need, or "5" if withOwn is false: green if it is enough,
// else red. `exchanged` turns the two colours of "3/5" around.
std::string costAsText(int64_t needs, int64_t owns, bool withOwn = true, bool exchanged = false);
void showCost(Node text, int64_t needs, int64_t owns, bool withOwn = true);
void showCurrencyCost(Node text, int64_t currency, int64_t needs, bool withOwn);

}  // namespace layer::Prefabs
