#pragma once
#include "shared/screens/TabbedScreen.h"

// The battlefield of the gods: the player fights waves of monsters, and a copy of themselves. All that they
// have collected makes them stronger there. The screen's second tab is the tournament (GodTournamentManager).
namespace layer::GodBattlefieldManager {

enum Tab : int64_t { battlefield = 1, tournament };
void openScreen(int64_t tab = battlefield, Callback<> back = {});
inline constinit TabbedScreen panel{
    .name = "DivinePowerBattlefieldBgPanel",
    .chain = 140,
    .layer = 1,
    .title = "SLTZ_Text1",
    .countsMoney = true};

}  // namespace layer::GodBattlefieldManager
