#pragma once
#include <algorithm>
#include <cstdint>

// Reads flags and small counters that the server packs into one number of 32 bits. In a negative number no
// bit is set.
namespace layer::bit {

inline uint64_t bits(int64_t value) {
  return static_cast<uint64_t>(std::clamp<int64_t>(value, 0, UINT32_MAX));
}

inline bool isBitSet(int64_t value, int64_t bit) { return bit >= 0 && bit < 32 && (bits(value) >> bit & 1); }

// The number that stands in `length` bits from bit `start` on, where the lowest bit is 1; 0 if they reach
// past the last one. With a length of 1 it is the flag `start`, where the lowest bit is 0, as in isBitSet.
inline int64_t numberInBits(int64_t value, int64_t start, int64_t length) {
  if (length == 1) return isBitSet(value, start);
  if (start < 1 || start > 31 || length < 1 || start + length > 33) return 0;
  return static_cast<int64_t>(bits(value) >> (start - 1) & ((uint64_t{1} << length) - 1));
}

}  // namespace layer::bit
