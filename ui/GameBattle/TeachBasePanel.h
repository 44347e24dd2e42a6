#pragma once
#include "CommonClass/Screen.h"
#include "Config/UISceneChainDef.h"

// Explains a kind of map (its AI code) to a player who is new there, then runs the skill guide if there is
// one: at once when it is called with true, a little later otherwise.
inline const Screen<int64_t, std::function<void(bool)>> TeachBasePanel{
    "TeachBasePanel", "ui/GameBattle/TeachBasePanel", UISceneChainDef::UnDefine + 1, 0, Opening::later};
