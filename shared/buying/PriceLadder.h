#pragma once
#include <cstdint>
#include <map>
#include <string>

#include "screens/Screen.h"

// What further attempts at something cost, such as more runs of a dungeon today. The price rises in steps
// with the number of those that were bought before; after the last step it stays.
namespace layer::PriceLadder {

using Costs = std::map<int64_t, int64_t>;  // amounts by item; currencies count as items
// What the next `count` purchases cost together. `ladder` is an ID in the table ConsumptionTime.
Costs price(int64_t ladder, int64_t bought, int64_t count = 1);
void add(Costs& costs, int64_t item, int64_t amount);
std::string text(const Costs& costs);  // the amounts with icons, to put into a question

// Calls `paid` if the player has enough; else they see where to get more.
void pay(const Costs& costs, Callback<> paid, const WayBack& around);

}  // namespace layer::PriceLadder
