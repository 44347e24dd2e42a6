#pragma once
#include <cstdint>

#include "shared/screens/gates.h"

// The tournament by which players become gods: for each kind of gods one of them.
namespace layer::GodTournamentManager {

inline constexpr Gate gate{.functionId = 356, .switchId = 455};
void entryGranted(int64_t mapId);  // the player may enter that map

}  // namespace layer::GodTournamentManager
