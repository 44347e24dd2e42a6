#pragma once
#include <cstdint>

#include "host/Callback.h"
#include "host/Node.h"

// Features by their function, for whoever would be stronger with them.
namespace layer::FeatureWays {

// Opens where the player grows with a function. Hide closes the caller's screen, and show opens it again.
void Open(int64_t functionId, Callback<> hide = {}, Callback<> show = {});
double battleValueFrom(int64_t functionId);  // what the player has gained there

// Adds links to whatever would make the player stronger. A link runs hide before it leads away, and show once
// the player comes back. Out of a dungeon it leads by the main city; show runs if they aren't let out.
void addStrongerLinks(Node parent, Callback<> hide, Callback<> show, bool withoutPrompt = false);

// When the player comes to the main city. There is one such call: the last one.
void planForCity(Callback<> call);
void runOnceInCity();
void leaveFor(Callback<> call);  // leaves the map, and then calls; at once for whoever is in the city already
enum CityScreen : int64_t { TeamBattle = 4, BattleFestival = 66 };
void openInCity(CityScreen screen);  // opens there

void openEquipment();

}  // namespace layer::FeatureWays
