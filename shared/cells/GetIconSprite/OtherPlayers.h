#pragma once
#include "schema/GetItemShowManager.h"
#include "shared/cells/GetIconSprite.h"

namespace GetIconSprite {

// What another player wears, with what was done to its place.
Cell CreateOtherPlayerEquipIcon(
    Node parent, const msg::EquipPiece& equip, int64_t suitLevel, int64_t addLevel, const Look& look = {});

// Marks a cell as better or worse than what the player wears at that position.
void CheckScore(Node cell, int64_t itemId, int64_t score, int64_t position);

}  // namespace GetIconSprite
