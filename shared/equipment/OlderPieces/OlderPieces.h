#pragma once
#include <map>
#include <optional>
#include <set>
#include <string>

#include "config/Table.h"
#include "schema/EquipMessage.h"
#include "schema/ItemBags.h"
#include "schema/OlderPieces.h"
#include "schema/RedPoint.h"

namespace layer {

using msg::EquipmentRecord;

// The older line of equipment, beside that of EquipManager. The player and the battle heroes wear its pieces,
// and some lie in soul links. The place of a piece is the detailed type of its item, from 1 (the weapon) to
// 8; 5 is the body. Messages use its position instead, which is one less. Pointers that these functions
// return are valid until the next record of the server: to keep a piece, keep its id.
namespace OlderPieces {

// Event: a piece has changed, or what is worn or linked.
inline constexpr std::string_view changed = "ioc_onequipchange";

inline constexpr int64_t player = -1;  // the player as a wearer; the heroes count from 0

LookupResult<EquipmentRecord> findPiece(int64_t id);
const std::map<int64_t, EquipmentRecord>& allPieces();
bool owns(int64_t itemId);
int64_t positionOf(const EquipmentRecord& piece);

// Worn pieces. Without a wearer they are those of the player.
List<EquipmentRecord> wornPieces();
std::map<int64_t, EquipmentRecord> piecesByPlace();
// If there are two for a moment, the one put on last.
LookupResult<EquipmentRecord> pieceWornAt(int64_t place);
bool isWornByPlayer(int64_t id);
// The id of the first worn piece of at least that quality; 0: none is.
int64_t firstOfQuality(int64_t leastQuality);
// The id of the first worn piece that can have stars; 0: none can.
int64_t firstForStars();
int64_t countWornOfSuit(int64_t id);  // how many pieces of its suit the wearer of that piece has on
bool isWornByAnybody(int64_t id);
const std::map<int64_t, List<int64_t>>& wornByWearer();
std::map<int64_t, EquipmentRecord> wornByPosition(int64_t wearer = player);

List<EquipmentRecord> linkedPieces();  // in the soul links
bool isInSoulLink(int64_t id);
List<int64_t> linkPlaces();  // the id of the piece in each place; 0: it is empty
List<FetterRow> linksOf(int64_t itemId);
// `items`: the items of all worn and linked pieces.
bool isAwake(const FetterRow& link, const std::set<int64_t>& items);

// Spare pieces: neither worn by the player nor linked.
struct Bounds {
  int64_t quality = 6, level = 300, refining = 300;
};
List<EquipmentRecord> piecesToSpare(Bounds most = {}, const List<int64_t>& except = {});
bool isFresh(const EquipmentRecord& piece);      // never worked on
List<EquipmentRecord> piecesOf(int64_t itemId);  // worn or not

// Pieces as stacks of the bag: spare ones within the bounds, spare ones that reach them, and fresh ones,
// worn or not.
List<msg::BagItemRecord> spareStacks(Bounds most = {.quality = 5}, const List<int64_t>& except = {});
List<msg::BagItemRecord> spareStacksFrom(Bounds least = {0, 0, 0}, const List<int64_t>& except = {});
List<msg::BagItemRecord> freshStacks(int64_t leastQuality = 0, const List<int64_t>& except = {});

// The pieces for a place that the player doesn't wear, but none whose item already lies in a soul link.
List<EquipmentRecord> unwornPieces(int64_t place);
bool hasUnworn(int64_t place);
bool hasBetter(int64_t place, int64_t value);  // one of them is worth more than that
// True if the worn piece there is worth less than that, or there is none.
bool beatsWorn(int64_t place, int64_t value);

// Puts a piece on at its place. If another one is worn there, it is taken off first.
void wear(int64_t id);
void takeOff(int64_t id);

void forgetPiece(int64_t id);

// For EquipMessage, which hears the server.
void GS2U_EquipmentList(const msg::GS2U_EquipmentList& all);
void updatePiece(const EquipmentRecord& piece);
// Returns the id of the piece that was taken off; 0: none.
int64_t GS2U_ChangePlayerEquip(const msg::GS2U_ChangePlayerEquip& reply);
// After the answer to wear(): sends what is still missing for what the player wants.
void settleWish(bool isRefused);
void GS2U_ChangeHeroEquip(const msg::GS2U_ChangeBattleHeroEquip& reply);
void GS2U_FetterEquipAdd(const msg::GS2U_FetterEquipAdd& reply);
void updateLinks(const msg::GS2U_FetterEquipRemove& links);

}  // namespace OlderPieces
}  // namespace layer
