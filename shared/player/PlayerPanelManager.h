#pragma once
#include "config/UISceneChainDef.h"
#include "screens/Screen.h"

// The screen that tells the player about themselves.
namespace layer::PlayerPanelManager {

inline const Screen<> PlayerInfoPanle{
    .path = "ui/PlayerInfoPanle/PlayerInfoPanle", .chain = UISceneChainDef::PlayerInfoPanelChain};
void openPanel();  // on the character's screen, where that shows

}  // namespace layer::PlayerPanelManager
