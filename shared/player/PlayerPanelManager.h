#pragma once
#include "config/Chains.h"
#include "screens/Screen.h"

// The screen that tells the player about themselves.
namespace layer::PlayerPanelManager {

inline const Screen<> OwnPlayerPanel{
    .path = "ui/PlayerInfoPanle/PlayerInfoPanle", .chain = Chains::playerInfoScreens};
void openScreen();  // on the character's screen, where that shows

}  // namespace layer::PlayerPanelManager
