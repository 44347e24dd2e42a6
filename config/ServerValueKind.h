#pragma once
#include <cstdint>

namespace layer {

// The server keeps numbered values for the game ("variants" in its messages), of three kinds.
enum ServerValueKind : int64_t {
  valueOfPlayer = 1,  // kept for each player
  valueOfToday,       // also of the player, but cleared every day
  valueOfWorld,       // the same for all players
};

// Each kind is numbered from 1 on.
inline constexpr int64_t mostPlayerValues = 255, mostDailyValues = 255, mostWorldValues = 255;

}  // namespace layer
