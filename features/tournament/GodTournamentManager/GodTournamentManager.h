#pragma once
#include <cstdint>

#include "shared/screens/gates.h"

// The tournament by which players become gods: one for each kind of gods, whose lord the winner becomes.
namespace layer::GodTournamentManager {

inline constexpr Gate gate{.functionId = 356, .switchId = 455};
void entryGranted(int64_t mapId);  // the server lets the player into a map, whichever it is

}  // namespace layer::GodTournamentManager
