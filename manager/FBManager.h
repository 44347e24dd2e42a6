#pragma once
#include <cstdint>

#include "core/notBuilt.h"

namespace FBManager {

bool IsMainCity();
void U2GS_RequestEnterMap(int64_t mapId = 0);       // 0: back to the main city
inline int64_t FB_CHAPTER() { return notBuilt(); }  // the chapter of the story that the player is in

// Further entries, main-line sweeps and fights for diamonds.
void U2GS_BuyDungeonCount(int64_t dungeonId, int64_t count);
void U2GS_BuyMainMopUpValue(int64_t count);
void U2GS_BuyFightValue(int64_t count);

}  // namespace FBManager
