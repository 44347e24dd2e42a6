#pragma once
#include "config/Chains.h"
#include "shared/screens/TabbedScreen.h"

// The player's own screen. Its tabs are told by the features that the player grows with: 2 ornaments, 3
// horcruxes, 4 the holy shield, 5 old equipment, 6 divine seats, 7 holy wings, 8 bloodlines, 10 trophies.
namespace layer::PlayerTabs {

inline constinit TabbedScreen panel{
    .name = "PlayerBasePanel", .chain = Chains::aboveMainMenu, .leaves = "ClosePlayerBasePanel"};

void Open(int64_t tab = 1, Callback<> back = {}, int64_t page = 0, int64_t subpage = 0);

// Around a jump to another screen.
void leave();
Callback<> back(int64_t tab, int64_t page = 0, int64_t subpage = 0);

}  // namespace layer::PlayerTabs
