#pragma once
#include <string>
#include <utility>

#include "schema/GetItemShowManager.h"

// What items are called where more than their names counts.
namespace GetIconSprite {

// Wings and talismans are of the quality that their stars give them. Ahead of the name may stand the stars,
// and their class as well.
enum class NameForm { plain, stars, classAndStars };
std::string GetWingsName(int64_t itemId, int64_t stars = 0, NameForm form = NameForm::plain);
std::string GetTreasureName(int64_t itemId, int64_t stars = 0, NameForm form = NameForm::plain);

std::string GetEquipFullName(const msg::EquipPiece& piece);  // with how far its place is strengthened

// "held/needed", and whether that is enough.
std::pair<std::string, bool> GetItemCostString(int64_t itemId, int64_t needed);

std::string GetEquipTypeStr(int64_t itemId);    // the part of the body that equipment is for
std::string GetArtiTypeString(int64_t itemId);  // the part of an artifact
std::string GetTaliTypeStr(int64_t itemId);     // a talisman's element

}  // namespace GetIconSprite
