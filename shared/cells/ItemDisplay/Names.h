#pragma once
#include <string>

#include "schema/GainsManager.h"
#include "shared/cells/ItemCellData.h"

// Names of items with more than the item's own name, such as stars, and names of parts, camps and the like.
namespace layer::ItemDisplay {

// The names of wings and talismans, in the colour of the quality that they have with these stars. NameForm:
// the stars, or also their class, stand in front of the name.
enum class NameForm { plain, stars, classAndStars };
std::string nameOfWings(int64_t itemId, int64_t stars = 0, NameForm form = NameForm::plain);
std::string nameOfTalisman(int64_t itemId, int64_t stars = 0, NameForm form = NameForm::plain);

std::string nameOfEquipment(const msg::EquipPiece& piece);  // with how far its place is strengthened: "+3"

// How far a piece of older equipment was raised, or that this item can't be.
enum class Raising { refining, stars, awakening };
std::string raisedLevelText(int64_t itemId, Raising kind, int64_t reached);

// Names by number, from 1; "" for unknown numbers.
std::string basicPartName(int64_t part);  // the four parts of basic equipment
std::string occupationName(int64_t occupation);
std::string influenceName(int64_t influence);
std::string campName(int64_t camp);
std::string fullCampName(int64_t camp);

std::string partOfArtifact(int64_t itemId);

// The number without its further decimals; it isn't rounded up.
double toOneDecimal(double number);
double toTwoDecimals(double number);

std::string nameOf(const ItemCellData& item);  // for tips: with its stars or strengthening
std::string partName(int64_t itemId);          // the part of the body that it is for, or a talisman's element

}  // namespace layer::ItemDisplay
