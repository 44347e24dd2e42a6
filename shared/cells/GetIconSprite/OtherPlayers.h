#pragma once
#include "schema/GetItemShowManager.h"
#include "shared/cells/GetIconSprite/GetIconSprite.h"

namespace layer::GetIconSprite {

// What another player wears, with what was done to its place.
Cell showOthersPiece(
    Node parent, const msg::EquipPiece& equip, int64_t suitLevel, int64_t addLevel, const Look& look = {});

}  // namespace layer::GetIconSprite
