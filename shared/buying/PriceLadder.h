#pragma once
#include <cstdint>
#include <map>
#include <string>

#include "screens/Screen.h"

// What further attempts at something cost: each has a step of its own, and the last one goes on for ever.
namespace layer::PriceLadder {

using Costs = std::map<int64_t, int64_t>;  // by item
Costs price(int64_t ladder, int64_t bought, int64_t count = 1);
void add(Costs& costs, int64_t item, int64_t amount);
std::string text(const Costs& costs);  // with icons, for a question

void pay(const Costs& costs, Callback<> paid, const WayBack& around);  // whoever can't sees where to get more

}  // namespace layer::PriceLadder
