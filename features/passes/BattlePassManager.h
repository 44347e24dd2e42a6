#pragma once
#include "config/Chains.h"
#include "shared/screens/TabbedScreen.h"

// The battle pass of a season: its levels bring rewards, and more of them to players who pay.
namespace layer::BattlePassManager {

enum Tab : int64_t { rewards = 1, tasks, store };
inline constinit TabbedScreen panel{
    .name = "BattlePassMainPanel",
    .chain = Chains::promotionScreens,
    .title = "YYHD_bp21",
    .rules = "Battlepass_Rule",
    .countsMoney = true};

bool isOpen();
void openScreen(int64_t tab = rewards, Callback<> back = {});
void askForProgress();  // asks the server how far the player has come

}  // namespace layer::BattlePassManager
