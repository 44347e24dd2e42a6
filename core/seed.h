#pragma once
#include <cstdint>

namespace layer::math {

// Starts math::random anew. The same seed always leads to the same numbers.
void seed(uint64_t seed);

}  // namespace layer::math
