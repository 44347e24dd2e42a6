#pragma once
#include "Config/MapAi.h"

// Calls for help to the guild.
namespace SOSManager {

inline constexpr int64_t mapAIDict[] = {  // the maps that allow them
    MapAi::demonBoss,      MapAi::worldServerBoss, MapAi::goldHouseBoss,
    MapAi::pantheonIsland, MapAi::holyWarRelics,   MapAi::worldBoss,
    MapAi::darkPhlogistic, MapAi::longYanChief,    MapAi::sanctuaryChief};

}  // namespace SOSManager
