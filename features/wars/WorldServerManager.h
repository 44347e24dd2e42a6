#pragma once
#include <cstdint>
#include <string>

#include "shared/activities/WorldServer.h"
#include "shared/screens/gates.h"

namespace layer::WorldServerManager {

// What opens the hunts across its servers, and the islands.
inline constexpr Gate gate{.functionId = 266, .switchId = 208},
    islandsGate{.functionId = 274, .switchId = 218};

bool isOnSharedMap();  // players of all its servers meet on the current map

// In records of players from everywhere, "12_Oakham" is the name of server 12.
std::string serverNumber(std::string_view serverName);  // "12"

// Its screen. Each feature tells its tab in its own source, as a FeatureTab.
enum Tab : int64_t {
  stage = 1,
  bosses,
  stormCity,
  ruins,
  dragonCities,
  stormIntroduction,
  border,
  relics,
  islands
};

bool mayOpen(int64_t tab, int64_t mapId = 0);  // or says why not

// The tab hears the map and the boss. `closed` runs once the player quits. If they may not go there they read
// why, and it runs at once.
void openScreen(int64_t tab = 0, int64_t mapId = 0, int64_t bossId = 0, Callback<> closed = {});
// For jumps to a tab. If it isn't open the player learns so, and is led back.
void jumpTo(int64_t tab, bool isOpen, const Callback<>& back);
void openCollectable(int64_t mapId, int64_t collectId);

// What the world server brings, by its stages; the other pages have news of their own.
enum WorldServerNews : int64_t { announced = 1, opened, steppe, reset, regrouped, borderInvasion = 7 };
inline constexpr std::string_view openedSeen = "WorldServerForeshowPanelState2todayShow",
                                  resetSeen = "WorldResetShow";  // today
inline const Screen<int64_t> WorldServerNewsPanel{
    .path = "ui/WorldServer/WorldServerForeshowPanel", .chain = 1000, .layer = 2};

}  // namespace layer::WorldServerManager
