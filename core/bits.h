#pragma once
#include <algorithm>
#include <cstdint>

// Flags and small counters that the server packs into one number, read as 32 bits without a sign: a negative
// number has no bit set.
namespace layer::bit {

inline uint64_t bits(int64_t value) {
  return static_cast<uint64_t>(std::clamp<int64_t>(value, 0, UINT32_MAX));
}

inline bool isBitSet(int64_t value, int64_t bit) { return bit >= 0 && bit < 32 && (bits(value) >> bit & 1); }

// A counter of so many bits, the first counted from 1; 0 when it would reach past the last bit. A length of 1
// is the flag `start`, counted from 0 as in `isBitSet`.
inline int64_t numberInBits(int64_t value, int64_t start, int64_t length) {
  if (length == 1) return isBitSet(value, start);
  if (start < 1 || start > 31 || length < 1 || start + length > 33) return 0;
  return static_cast<int64_t>(bits(value) >> (start - 1) & ((uint64_t{1} << length) - 1));
}

}  // namespace layer::bit
