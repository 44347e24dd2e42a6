#pragma once
#include <cstdint>

namespace layer {

// Makes a fighter stronger in this fight, as if they had bought the offer at the left (column 1) or right
// (2).
void inspire(int64_t player, int64_t column);

}  // namespace layer
