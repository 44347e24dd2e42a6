#pragma once
#include <cstdint>

namespace layer {

// The item that stands for a reward of a battle or a rank. In these rewards all ids below 1000 are currencies,
// in most others only those below 100.
inline int64_t rewardedItem(int64_t id) {
  constexpr int64_t currencies = 1000;
  return id < currencies ? id + currencies : id;
}

}  // namespace layer
