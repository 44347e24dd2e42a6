#pragma once
#include <cstdint>

#include "host/Callback.h"
#include "shared/screens/gates.h"

// The realm battlefield: some evenings players meet on its maps, for chests, for a boss and for what both give.
namespace layer::BattlefieldManager {

inline constexpr Gate gate{.functionId = 78};

void openScreen(Callback<> back = {}, int64_t mapId = 0);  // its screen, with that map chosen
void queueForMap(int64_t mapId);                           // waits for a place; -1 is the ashura ground
void openLessonResult();                                   // the one that teaches it is over

}  // namespace layer::BattlefieldManager
