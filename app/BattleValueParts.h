#pragma once
#include <cstdint>
#include <utility>
#include <vector>

#include "host/PropertiesCalculatorHost.h"
#include "schema/OlderPieces.h"

namespace layer {

class StandInServers;

// What the battle value of whoever plays is made of: what each screen says of its own. Whatever has none that says so adds
// as much for each of its levels, and so does a feat.
struct BattleValueParts {
  int64_t all = 0;
  std::vector<std::pair<int64_t, int64_t>> parts = {};  // those that servers tell by numbers
};
BattleValueParts battleValueOfPlayer(StandInServers& servers, int64_t feats);
EquipProps attributesOfPiece(
    const msg::EquipmentRecord& piece);  // what one of the older equipment adds by now

}  // namespace layer
