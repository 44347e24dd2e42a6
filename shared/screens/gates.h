#pragma once
#include <cstdint>

namespace layer {

// What opens a function of the game: the player's progress, by the function's id, and a switch of the server.
// Either may be missing.
//
//   constexpr Gate gate{.functionId = 386, .switchId = 484};
struct Gate {
  int64_t functionId = 0, switchId = 0;

  bool isOpen() const;
  bool isOpenOrSays() const;  // tells the player why it isn't
};

// Whether the player's level is enough for a dungeon.
bool hasLevelFor(int64_t mapId);

}  // namespace layer
