#pragma once
#include <cstdint>
#include <string>

#include "config/Chains.h"
#include "shared/screens/TabbedScreen.h"

// The world server: several game servers join it, step by step, and their players then meet.
namespace layer::WorldServerManager {

inline constexpr std::string_view changed = "WorldServerChanged";

int64_t state();       // the latest step that it has reached, 0 to 9
int64_t growthTime();  // the second of the day at which the next step may come
int64_t progress();    // towards the next step, in percent
inline bool isOpenWorldServer() { return state() >= 2; }
inline bool huntsAcross() { return state() >= 3; }  // players of all its servers hunt bosses together
// Whether players of all servers meet on maps with this AI code. None do before the world server is open.
bool isSharedMap(int64_t mapAi);

// In records of players from everywhere, "12_Oakham" is the name of server 12.
std::string serverTag(std::string_view serverName);  // "[12]"

inline constinit TabbedScreen panel{
    .name = "WorldServerMainPanel",
    .chain = Chains::bossHuntScreens,
    .layer = 1,
    .backdrop = "WorldServerBGPanel"};

}  // namespace layer::WorldServerManager
