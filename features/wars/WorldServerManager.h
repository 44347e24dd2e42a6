#pragma once
#include <cstdint>
#include <string>

#include "shared/activities/WorldServer.h"
#include "shared/screens/gates.h"

namespace layer::WorldServerManager {

// `gate` opens the world server and hunting among players of all its
// servers, `islandsGate` islands and ruins.
inline constexpr Gate gate{.functionId = 266, .switchId = 208},
    islandsGate{.functionId = 274, .switchId = 218};

bool isOnSharedMap();  // players of several servers meet on the map where the player is

// "12" from "12_Oakham", as records of players from several servers name theirs.
std::string serverNumber(std::string_view serverName);

// The tabs of the world server's screen. Each feature adds its own one in its own source, as a FeatureTab.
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

bool mayOpenOrSays(int64_t tab, int64_t mapId = 0);  // if not, the player reads why

// Opens the screen on a tab (0: the first that is open) and shows the map and the boss there, if any are
// given. `closed` runs once the player quits, or at once if the tab is closed to them.
void openScreen(int64_t tab = 0, int64_t mapId = 0, int64_t bossId = 0, Callback<> closed = {});
// Opens a tab for a player who was sent there from elsewhere. If it isn't open, they read so and `back` runs.
void jumpTo(int64_t tab, bool isOpen, const Callback<>& back);
void openCollectable(int64_t mapId, int64_t collectId);  // a thing that players collect in the ruins

// The pages of WorldServerNewsPanel, by the numbers in the keys of their texts.
enum WorldServerNews : int64_t { announced = 1, opened, steppe, reset, regrouped, borderInvasion = 7 };
// Marks of the day (shared/player/DayMarks.h): the player has seen the page `opened` or `reset` today.
inline constexpr std::string_view openedSeen = "WorldServerForeshowPanelState2todayShow",
                                  resetSeen = "WorldResetShow";
inline const Screen<int64_t> WorldServerNewsPanel{
    .path = "ui/WorldServer/WorldServerForeshowPanel", .chain = 1000, .layer = 2};

}  // namespace layer::WorldServerManager
