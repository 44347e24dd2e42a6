#pragma once
#include "config/Chains.h"
#include "shared/screens/TabbedScreen.h"

// The screen of the player's character. Tab 1 shows the player. Each other tab comes from a feature that
// makes them stronger: 2 ornaments, 3 horcruxes, 4 the holy shield, 5 sacred equipment, 6 divine seats, 7
// holy wings, 8 bloodlines, 9 equipment, 10 trophies, 11 the lord's rings.
namespace layer::PlayerTabs {

inline constinit TabbedScreen panel{
    .name = "PlayerBasePanel",
    .chain = Chains::aboveMainMenu,
    .layer = 1,  // in front of the pictures and models behind its tabs
    .closingEvent = "ClosePlayerBasePanel"};

void Open(int64_t tab = 1, Callback<> back = {}, int64_t page = 0, int64_t subpage = 0);

// For sending the player elsewhere: leave() closes the screen, and what back() returns opens it again.
void leave();
Callback<> back(int64_t tab, int64_t page = 0, int64_t subpage = 0);

}  // namespace layer::PlayerTabs
