#pragma once
#include "features/darkflame/DarkFlameManager.h"

namespace layer::DarkFlameManager {

extern const EquipLine line;
int64_t placeOf(const LinePiece& piece);  // 0: it is dust, which lies in the same bag

PropertyList baseAttributes(const LinePiece& piece);  // the one that all pieces of its item have
PropertyList attributes(const LinePiece& piece);
void add(PropertyList& sum, const List<msg::ForgeAttr>& forged);

}  // namespace layer::DarkFlameManager
