#pragma once
#include "config/Chains.h"
#include "host/Callback.h"
#include "screens/Screen.h"

namespace layer {

// Explains a kind of map (its AI code) to a player who is new there, then runs the skill guide if there is
// one: at once when it is called with true, a little later otherwise.
struct MapLesson {
  int64_t mapAi = 0;
  Callback<bool> guide = {};
};
inline const Screen<MapLesson> MapLessonPanel{
    .path = "ui/GameBattle/TeachBasePanel", .chain = Chains::aboveMainMenu + 1, .later = true};

}  // namespace layer
