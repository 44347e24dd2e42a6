#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "config/Chains.h"
#include "config/Table.h"
#include "core/List.h"
#include "schema/EquipManager.h"
#include "schema/GainsManager.h"
#include "schema/ItemBags.h"
#include "screens/Screen.h"
#include "shared/attributes/PropertyList.h"
#include "shared/screens/PieceTips.h"
#include "shared/screens/TipsButton.h"

namespace layer {

// What opens the kinds of work on equipment.
namespace EquipFunction {
enum : int64_t {
  strengthening = 127,
  suits = 134,
  furtherLevels = 140,
  gems = 142,
  refining = 143,
  smelting = 176,
  dragonOrnaments = 366
};
}  // namespace EquipFunction

// The player's equipment, worn at the positions 1 to 13 or in the bag. Pieces and pointers to them hold until
// the next record of the server: between calls keep ids.
namespace EquipManager {
inline constexpr int64_t positions = 13, firstOrnament = 11;  // the last ones are for dragon ornaments
inline constexpr int64_t mostQuality = 7, mostOrder = 16, mostStars = 3;

inline constexpr std::string_view changed = "EquipManager_Changed";  // whatever these screens show

inline const Screen<> EquipPanel{
    .path = "ui/EquipPanel/EquipPanel", .chain = Chains::forgeScreens + 1, .layer = 1};
// Takes what runs once it closes.
inline const Screen<Callback<>> EquipSmeltingPanel{
    .path = "ui/EquipPanel/EquipAlchemyPanel", .chain = Chains::forgeScreens + 2, .layer = 1};
inline const Screen<PieceTips> EquipTips{
    .path = PieceTips::screen, .name = "EquipTips", .chain = Chains::tipsScreens, .layer = 3};
PieceTips tipsOf(const msg::EquipPiece& piece);  // anybody's, beside what the player wears in its place
void showTips(int64_t uid);  // of a piece that the player holds, with what can be done to it

// Attributes: of a table's column, whose rows are an id and a value, and as messages tell them.
PropertyList asProperties(const List<List<int64_t>>& rows);
PropertyList asProperties(const List<msg::EquipProp>& props);

// What the worn equipment adds: by suits, by inlaid gems, and altogether.
PropertyList suitAttributes();
PropertyList gemAttributes();
PropertyList equipmentAttributes();
double averageLevel();

// A position keeps what was done to it, whatever is worn there.
struct Position : msg::EquipPlace {
  int64_t m_equid = 0;  // 0: nothing is worn
};
const List<Position>& onBody();
LookupResult<Position> onBody(int64_t position);
LookupResult<Position> positionOf(int64_t uid);  // where that piece is worn
int64_t wornScore(int64_t position);             // 0 for an empty one
LookupResult<msg::EquipPiece> wornPiece(int64_t position);

// A piece that the player holds, worn or not, as the server told it. Whatever compares pieces or uses them up
// passes over those that it hasn't told yet: they may be precious. looksLike() takes what their item says.
LookupResult<msg::EquipPiece> pieceOf(int64_t uid);
std::optional<msg::EquipPiece> pieceToShow(int64_t uid);
LookupResult<msg::BagItemRecord> heldItem(int64_t uid);  // an inlaid gem too
bool isEquip(int64_t uid);
bool isWorn(int64_t uid);
int64_t qualityOf(int64_t uid);
int64_t pieceStars(int64_t uid);
std::string chatLink(int64_t uid);  // what a chat link tells

// Scores, which are compared as better when they are greater: of a piece, of one as a table has it, of random
// attributes, and of one place in the table of scores.
int64_t pieceScore(const msg::EquipPiece& piece);
int64_t baseScore(int64_t itemId, int64_t quality, int64_t star);
int64_t attributeScore(const List<msg::EquipProp>& props);
int64_t scoreAt(int64_t scoreIndex);

// Of an item.
int64_t partOf(int64_t itemId);  // the position that it is worn at
int64_t orderOf(int64_t itemId);
std::string orderText(int64_t order);
std::string typeNameKey(int64_t type);  // the key of its text
int64_t shownAt(int64_t part);          // the position at which screens show it
bool isDragonOrnament(int64_t itemId);
bool dragonOrnamentsAreOpen();

// Wearing.
std::string whyNotWear(const msg::EquipPiece& piece);  // empty: the player can
std::string whyNotWear(int64_t itemId);                // of any equipment: by their career and level
bool beatsWorn(const msg::EquipPiece& piece);          // what is worn in its place, if anything
List<int64_t> bestPieces();                            // pieces in the bag that beat what is worn
void wear(int64_t uid);
void takeOff(int64_t uid);
void offerBest();                                   // offers the better pieces
int64_t countWorn(int64_t quality, int64_t order);  // worn pieces of at least both

// Smelting turns pieces, and lord's rings, into experience of the forge. The player sets what goes by itself.
enum SmeltingSetting : int64_t {
  highestQuality = 1,
  highestOrder,  // 0 in this one and the next: any
  highestStar,
  keepsForSynthesis,
};
int64_t smeltingSetting(int64_t setting);
void setSmeltingSetting(int64_t setting, int64_t value);
int64_t smeltExp(int64_t itemId);      // what it gives; above 0 it can be smelted
bool holdsSmeltable(int64_t chestId);  // there is such a piece in it
int64_t smeltingCode();                // what opening it says, for the settings to smelt at once
bool isForSynthesis(int64_t order, int64_t quality, int64_t stars);
List<msg::BagItemRecord> smeltablePieces();  // lord's rings, and pieces that the server has told
List<int64_t> piecesToSmelt();  // of these: what the settings let go, and the player has better than
void smelt(const List<int64_t>& uids, Callback<bool> then = {});  // false: it was refused, or didn't go out

// Adds a button to the tips of a piece that can be taken apart.
bool addTakeApartButton(const msg::BagItemRecord& piece, List<TipsButton>& buttons, const WayBack& way = {});

// Where equipment is worn; a page of where it is worked on (EquipWork.h), at that worn piece if one is given.
void openWorn(Callback<> back = {});
void openForge(int64_t page, int64_t uid = 0, Callback<> back = {});
void openSmelting(Callback<> back = {});

}  // namespace EquipManager
}  // namespace layer
