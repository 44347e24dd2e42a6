#pragma once
#include <string>

#include "schema/GainsManager.h"
#include "shared/cells/ItemCellData.h"

// What items are called where more than their names counts.
namespace layer::ItemDisplay {

// Wings and talismans are of the quality that their stars give them. Ahead of the name may stand the stars,
// and their class as well.
enum class NameForm { plain, stars, classAndStars };
std::string nameOfWings(int64_t itemId, int64_t stars = 0, NameForm form = NameForm::plain);
std::string nameOfTalisman(int64_t itemId, int64_t stars = 0, NameForm form = NameForm::plain);

std::string nameOfEquipment(const msg::EquipPiece& piece);  // with how far its place is strengthened

// How far older equipment was raised, or that it can't be: that depends on its item.
enum class Raising { refining, stars, awakening };
std::string raisedLevelText(int64_t itemId, Raising kind, int64_t reached);

// Names by number; "" for other numbers.
std::string basicPartName(int64_t part);  // of the four parts of basic equipment
std::string occupationName(int64_t occupation);
std::string influenceName(int64_t influence);
std::string campName(int64_t camp);
std::string fullCampName(int64_t camp);

std::string partOfArtifact(int64_t itemId);

// Cut down to one or two decimals.
double toOneDecimal(double number);
double toTwoDecimals(double number);

// As tips tell it: with the stars of what has any, and the part that it is for, or a talisman's element.
std::string nameOf(const ItemCellData& item);
std::string partName(int64_t itemId);

}  // namespace layer::ItemDisplay
