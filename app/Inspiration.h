#pragma once
#include <cstdint>

namespace layer {

// The fight makes somebody stronger: they have bought that at the left (1) or right (2) of its map's offers.
void inspire(int64_t player, int64_t column);

}  // namespace layer
