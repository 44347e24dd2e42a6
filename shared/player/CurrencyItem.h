#pragma once
#include <cstdint>

namespace layer {

// Currencies and experience lie in no bag, but show as items, and prices and rewards name them as such. Here
// are the items that the code names; the others are a currency's type plus 1000 (CurrencyType::asItem).
namespace CurrencyItem {
inline constexpr int64_t experience = 100, boundDiamonds = 1000, coins = 1001, diamonds = 1011;
}

}  // namespace layer
