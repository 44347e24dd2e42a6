#pragma once
#include <cstdint>

namespace layer {

// What opens a function of the game: the player's progress, by the function's id, and a switch of the server.
// 0: there is none.
//
//   constexpr Gate gate{.functionId = 386, .switchId = 484};
struct Gate {
  int64_t functionId = 0, switchId = 0;

  bool isOpen() const;
  bool isOpenOrSays() const;  // if it is closed, the player reads why
};

// Whether the player's level is enough for a dungeon.
bool hasLevelFor(int64_t mapId);

}  // namespace layer
