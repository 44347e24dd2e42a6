#pragma once
#include <cstdint>

namespace layer {

// The largest count, up to so many, for which that holds; 0 when none does. It must hold for all smaller ones
// as well, as with prices that only grow.
template <class Fits>
int64_t lastThatFits(int64_t most, Fits fits) {
  int64_t least = 0;
  while (least < most) {
    const int64_t middle = most - (most - least) / 2;
    if (fits(middle)) least = middle;
    else most = middle - 1;
  }
  return least;
}

}  // namespace layer
