#pragma once
#include <cstdint>

namespace layer {

// What a player owns beside the bags shows as an item too, and so do prices and awards name it: a currency by its type
// plus 1000 (CurrencyType::asItem), and those below.
namespace CurrencyItem {
inline constexpr int64_t experience = 100, boundDiamonds = 1000, coins = 1001, diamonds = 1011;
}

}  // namespace layer
