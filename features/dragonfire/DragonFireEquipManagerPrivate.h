#pragma once
#include "features/dragonfire/DragonFireEquipManager.h"

namespace layer::DragonFireEquipManager {

extern const EquipLine line;
bool isPiece(const LinePiece& piece);  // other things lie in the same bag
bool canCollect(const LinePiece& piece);
int64_t scoreAt(const Place& place);  // of what is there
bool isWorn(int64_t uid);             // collected pieces lie in the same bag

PropertyList attributes(const LinePiece& piece);
PropertyList collectionAttributes(const LinePiece& piece);  // what it gives once it is

}  // namespace layer::DragonFireEquipManager
