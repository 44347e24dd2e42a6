#pragma once
#include "features/darkflame/DarkFlameManager.h"

namespace layer::DarkFlameManager {

extern const EquipLine line;
int64_t placeOf(const LinePiece& piece);  // 0: dust is no equipment, though it lies in the same bag

// What a piece gives, and what forging adds to it.
PropertyList baseAttributes(const LinePiece& piece);  // the others only count for the score
PropertyList attributes(const LinePiece& piece);
void add(PropertyList& sum, const List<msg::ForgeAttr>& forged);

}  // namespace layer::DarkFlameManager
