#pragma once
#include <cstdint>

#include "host/Callback.h"
#include "shared/screens/gates.h"

// The realm battlefield: on some evenings players of all guilds fight on its maps for chests and a boss.
namespace layer::BattlefieldManager {

inline constexpr Gate gate{.functionId = 78};

void openScreen(Callback<> back = {}, int64_t mapId = 0);  // with that map chosen; 0: with the best one
void queueForMap(int64_t mapId);                           // which is full; -1: the ashura ground
void openLessonResult();                                   // of the battle that teaches the battlefield

}  // namespace layer::BattlefieldManager
