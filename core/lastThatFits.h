#pragma once
#include <cstdint>

namespace layer {

// The largest count from 1 to `most` for which fits(count) is true; 0: none. It tries only a few counts, so
// whatever fits must also fit with each smaller count, as with prices that only grow.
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
