#pragma once
#include <cstdint>
#include <string>

#include "config/Chains.h"
#include "shared/screens/TabbedScreen.h"

// The server that several game servers join, step by step.
namespace layer::WorldServerManager {

inline constexpr std::string_view changed = "WorldServerChanged";

int64_t state();       // how far it has grown, 0 to 9
int64_t growthTime();  // and the second of the day at which it grows on
int64_t progress();    // towards that
inline bool isOpenWorldServer() { return state() >= 2; }
inline bool huntsAcross() { return state() >= 3; }  // players of all its servers hunt together
bool isSharedMap(int64_t mapAi);                    // and players of all its servers meet on such maps

// In records of players from everywhere, "12_Oakham" is the name of server 12.
std::string serverTag(std::string_view serverName);  // "[12]"

inline constinit TabbedScreen panel{
    .name = "WorldServerMainPanel",
    .chain = Chains::bossHuntScreens,
    .layer = 1,
    .backdrop = "WorldServerBGPanel"};

}  // namespace layer::WorldServerManager
