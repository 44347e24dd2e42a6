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

// The functions that open the kinds of work on equipment.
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

// The player's equipment. Pieces are worn at the positions 1 to 13, or lie in the bag. Pointers that these
// functions return are valid until the next record of the server: to keep a piece, keep its id. There are two
// further lines of equipment: OlderPieces and SacredEquipManager.
namespace EquipManager {
inline constexpr int64_t positions = 13, firstOrnament = 11;  // the last ones are for dragon ornaments
inline constexpr int64_t mostQuality = 7, mostOrder = 16, mostStars = 3;

// Event: pieces, positions or the settings for smelting have changed.
inline constexpr std::string_view changed = "EquipManager_Changed";

inline const Screen<> EquipPanel{
    .path = "ui/EquipPanel/EquipPanel", .chain = Chains::forgeScreens + 1, .layer = 1};
// Opened with a call that runs when it closes.
inline const Screen<Callback<>> EquipSmeltingPanel{
    .path = "ui/EquipPanel/EquipAlchemyPanel", .chain = Chains::forgeScreens + 2, .layer = 1};
inline const Screen<PieceTips> EquipTips{
    .path = PieceTips::screen, .name = "EquipTips", .chain = Chains::tipsScreens, .layer = 3};
PieceTips tipsOf(const msg::EquipPiece& piece);  // also of another player's piece, beside the player's own
void showTips(int64_t uid);  // of a piece that the player holds, with buttons to wear or trade it

// Attributes from a table's column with rows of an id and a value, and from the records of messages.
PropertyList asProperties(const List<List<int64_t>>& rows);
PropertyList asProperties(const List<msg::EquipProp>& props);

// The attributes that the worn equipment adds: by suits, by inlaid gems, and altogether.
PropertyList suitAttributes();
PropertyList gemAttributes();
PropertyList equipmentAttributes();
double averageLevel();

// A position where equipment is worn. What was done to it stays there when another piece is worn.
struct Position : msg::EquipPlace {
  int64_t m_equid = 0;  // 0: nothing is worn
};
const List<Position>& onBody();
LookupResult<Position> onBody(int64_t position);
LookupResult<Position> positionOf(int64_t uid);  // where that piece is worn
int64_t wornScore(int64_t position);             // 0: nothing is worn there
LookupResult<msg::EquipPiece> wornPiece(int64_t position);

// pieceOf returns a piece that the player holds, worn or not, with the attributes that the server has told.
// Until it has told them, that is empty, and whatever compares or uses up pieces passes over this one: it may
// be precious. To show such a piece, pieceToShow fills in what its item says.
LookupResult<msg::EquipPiece> pieceOf(int64_t uid);
std::optional<msg::EquipPiece> pieceToShow(int64_t uid);
LookupResult<msg::BagItemRecord> heldItem(int64_t uid);  // also an inlaid gem
bool isEquip(int64_t uid);
bool isWorn(int64_t uid);
int64_t qualityOf(int64_t uid);
int64_t pieceStars(int64_t uid);
std::string chatLink(int64_t uid);  // the record of the piece, for a link in the chat

// Scores: the higher the better. pieceScore is that of a whole piece, baseScore that of a piece without
// random attributes, and attributeScore that of the random attributes alone.
int64_t pieceScore(const msg::EquipPiece& piece);
int64_t baseScore(int64_t itemId, int64_t quality, int64_t star);
int64_t attributeScore(const List<msg::EquipProp>& props);
int64_t scoreAt(int64_t scoreIndex);

// These are told by the item of a piece.
int64_t partOf(int64_t itemId);  // the position that it is worn at
int64_t orderOf(int64_t itemId);
std::string orderText(int64_t order);
std::string typeNameKey(int64_t type);  // the key of the name of a part of the body
int64_t shownAt(int64_t part);          // the place on screens that show a player's equipment
bool isDragonOrnament(int64_t itemId);
bool dragonOrnamentsAreOpen();

// Wearing.
std::string whyNotWear(const msg::EquipPiece& piece);  // empty: the player can wear it
// For the item of any line of equipment: looks only at the player's career and level.
std::string whyNotWear(int64_t itemId);
// True if it is better than the piece in its place, or nothing is worn there.
bool beatsWorn(const msg::EquipPiece& piece);
// For each position the best piece in the bag that the player can wear, if it beats the worn one.
List<int64_t> bestPieces();
void wear(int64_t uid);
void takeOff(int64_t uid);
void offerBest();                                   // offers the player to wear bestPieces()
int64_t countWorn(int64_t quality, int64_t order);  // of at least that quality and order

// Smelting turns pieces, and lord's rings, into experience for the player's smelting level. These settings of
// the player choose pieces automatically.
enum SmeltingSetting : int64_t {
  highestQuality = 1,
  highestOrder,  // for this one and the next 0 means any
  highestStar,
  keepsForSynthesis,
};
int64_t smeltingSetting(int64_t setting);
void setSmeltingSetting(int64_t setting, int64_t value);
int64_t smeltExp(int64_t itemId);      // the experience that it gives; 0: it can't be smelted
bool holdsSmeltable(int64_t chestId);  // the chest can give something that can be smelted
// The settings as a number, for the request that opens a chest and smelts what they choose.
int64_t smeltingCode();
bool isForSynthesis(int64_t order, int64_t quality, int64_t stars);
List<msg::BagItemRecord> smeltablePieces();  // lord's rings, and pieces that the server has told
// All smeltable rings, and the pieces that the settings choose, but none for the player's career that is
// better than the worn one.
List<int64_t> piecesToSmelt();
// `then` is called with false if the server refuses or doesn't answer, or if nothing was sent.
void smelt(const List<int64_t>& uids, Callback<bool> then = {});

// Adds a button to the tips of a piece that can be taken apart. By now none can, so it always returns false.
bool addTakeApartButton(const msg::BagItemRecord& piece, List<TipsButton>& buttons, const WayBack& way = {});

// They open the screen where equipment is worn, a page of the forge (EquipWork.h), and the screen for
// smelting. `uid`: the worn piece at which the forge opens.
void openWorn(Callback<> back = {});
void openForge(int64_t page, int64_t uid = 0, Callback<> back = {});
void openSmelting(Callback<> back = {});

}  // namespace EquipManager
}  // namespace layer
