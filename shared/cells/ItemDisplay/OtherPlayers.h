#pragma once
#include "schema/GainsManager.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"

namespace layer::ItemDisplay {

// What another player wears, with what was done to its place.
Cell showOthersPiece(
    Node parent, const msg::EquipPiece& equip, int64_t suitLevel, int64_t addLevel, const Look& look = {});

}  // namespace layer::ItemDisplay
