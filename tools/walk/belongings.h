#pragma once
#include <cstdint>
#include <map>
#include <string>
#include <vector>

namespace layer::walk {

// What the player has, by name: levels, battle value, money, and the items in each bag.
using Belongings = std::map<std::string, int64_t>;
Belongings belongings();
std::vector<std::string> losses(const Belongings& before, const Belongings& now);  // "Coins: 600 -> 20"

}  // namespace layer::walk
