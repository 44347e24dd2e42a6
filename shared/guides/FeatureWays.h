#pragma once
#include <cstdint>

#include "host/Callback.h"
#include "host/Node.h"

// Leads the player to the screen of a function, for example from the list of what would make them stronger.
// Functions are told by the ids of their rows in Openaction.
namespace layer::FeatureWays {

// Opens the screen on which the player grows with a function. `hide` closes the caller's screen, and `show`
// opens it again.
void Open(int64_t functionId, Callback<> hide = {}, Callback<> show = {});
double battleValueFrom(int64_t functionId);  // the battle value that the player has from it; 0: nobody knows

// Adds links to the features that would make the player stronger most, for screens that tell of a defeat. A
// link runs `hide` before it leads away, and `show` once the player comes back. From a dungeon the player is
// first led to the main city: then `show` runs only if they aren't let out.
void addStrongerLinks(Node parent, Callback<> hide, Callback<> show, bool withoutPrompt = false);

// Runs the call once the player is in the main city. A newer call replaces one that still waits.
void planForCity(Callback<> call);
void runOnceInCity();  // for the state of the main city: runs the call that waits
// Leaves the map, and runs the call in the main city; at once if the player is already there. An empty call
// keeps the one that waits.
void leaveFor(Callback<> call);
enum CityScreen : int64_t { TeamBattle = 4, BattleFestival = 66 };
void openInCity(CityScreen screen);  // once the player is there

void openEquipment();

}  // namespace layer::FeatureWays
