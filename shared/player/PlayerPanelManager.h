#pragma once
#include "config/Chains.h"
#include "screens/Screen.h"

// The screen with the player's own name, level, battle value and so on.
namespace layer::PlayerPanelManager {

inline const Screen<> OwnPlayerPanel{
    .path = "ui/PlayerInfoPanle/PlayerInfoPanle", .chain = Chains::playerInfoScreens};
void openScreen();  // as a tab of PlayerTabs, if that screen is open

}  // namespace layer::PlayerPanelManager
