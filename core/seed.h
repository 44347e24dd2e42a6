#pragma once
#include <cstdint>

namespace layer::math {

void seed(uint64_t seed);  // from now on math::random gives the same numbers as after this seed before

}  // namespace layer::math
