#pragma once
#include "schema/GainsManager.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"

namespace layer::ItemDisplay {

// Shows a piece that another player wears. suitLevel and addLevel tell how far they
// have raised its place on the body.
Cell showOthersPiece(
    Node parent, const msg::EquipPiece& equip, int64_t suitLevel, int64_t addLevel, const Look& look = {});

}  // namespace layer::ItemDisplay
