#pragma once
#include "shared/cells/GetIconSprite/GetIconSprite.h"
#include "shared/cells/ItemCellData.h"

namespace GetIconSprite {

// Draws an item onto a cell that a screen has already, as the large cells of tips show it: with the stars of
// what grows, the class of wings and talismans, and how far equipment is strengthened. It can be drawn again.
void SetItemClass(Node cell, const ItemCellData& item);

}  // namespace GetIconSprite
