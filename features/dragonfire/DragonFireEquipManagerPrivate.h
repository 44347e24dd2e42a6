#pragma once
#include "features/dragonfire/DragonFireEquipManager.h"

namespace layer::DragonFireEquipManager {

extern const EquipLine line;
bool isPiece(const LinePiece& piece);  // false: another item, which lies in the same bag
bool canCollect(const LinePiece& piece);
int64_t scoreAt(const Place& place);  // the score of the piece in that place; 0: there is none
bool isWorn(int64_t uid);             // false for collected pieces

PropertyList attributes(const LinePiece& piece);
PropertyList collectionAttributes(const LinePiece& piece);  // what it adds while it is collected

}  // namespace layer::DragonFireEquipManager
