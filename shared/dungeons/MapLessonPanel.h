#pragma once
#include "config/Chains.h"
#include "host/Callback.h"
#include "screens/Screen.h"

namespace layer {

// Explains a kind of map, named by its AI code, to a player who is new there. Then it calls `guide` with
// true: the guide to the player's skills begins at once.
struct MapLesson {
  int64_t mapAi = 0;
  Callback<bool> guide = {};
};
inline const Screen<MapLesson> MapLessonPanel{
    .path = "ui/GameBattle/TeachBasePanel", .chain = Chains::aboveMainMenu + 1, .later = true};

}  // namespace layer
