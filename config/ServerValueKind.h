#pragma once
#include <cstdint>

namespace layer {

// The server keeps numbered slots for the client, the variants, in three kinds.
enum ServerValueKind : int64_t {
  valueOfPlayer = 1,  // for the player
  valueOfToday,       // for the player, cleared every day
  valueOfWorld,
};

// Each kind counts its slots from 1.
inline constexpr int64_t mostPlayerValues = 255, mostDailyValues = 255, mostWorldValues = 255;

}  // namespace layer
