#pragma once
#include "shared/screens/TabbedScreen.h"

// The battlefield of the gods: waves of monsters and an image of the player, fought with the strength of all that
// they have collected. Beside it stands the tournament by which players become gods.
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
