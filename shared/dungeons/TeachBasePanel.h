#pragma once
#include "config/UISceneChainDef.h"
#include "host/Callback.h"
#include "screens/Screen.h"

namespace layer {

// Explains a kind of map (its AI code) to a player who is new there, then runs the skill guide if there is
// one: at once when it is called with true, a little later otherwise.
struct Teaching {
  int64_t mapAi = 0;
  Callback<bool> guide = {};
};
inline const Screen<Teaching> TeachBasePanel{
    .path = "ui/GameBattle/TeachBasePanel", .chain = UISceneChainDef::Undefined + 1, .later = true};

}  // namespace layer
