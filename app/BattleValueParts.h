#pragma once
#include <cstdint>
#include <utility>
#include <vector>

#include "host/PropertiesCalculatorHost.h"
#include "schema/OlderPieces.h"

namespace layer {

class StandInServers;

// The player's battle value, and the part that each system of the game adds to it. A system whose screen
// shows no value counts by its levels. `feats` is how many feats the player has reached.
struct BattleValueParts {
  int64_t all = 0;
  // {number, value}: only systems whose value the game asks for by a number
  std::vector<std::pair<int64_t, int64_t>> parts = {};
};
BattleValueParts battleValueOfPlayer(StandInServers& servers, int64_t feats);
// What one piece of the older equipment adds to the player's attributes, with all that was done to it.
EquipProps attributesOfPiece(const msg::EquipmentRecord& piece);

}  // namespace layer
