#pragma once
#include "schema/GainsManager.h"
#include "screens/Page.h"
#include "shared/gains/Gains.h"

namespace layer::IdleManager {

// What the player's figure has found by itself. showsFound() shows the equipment, the
// best pieces first, then the items.
struct Haul {
  List<msg::EquipPiece> pieces = {};
  Gains items = {};
  bool empty() const { return pieces.empty() && items.empty(); }
};
Trait showsFound(Function<Haul()> haul);

}  // namespace layer::IdleManager
