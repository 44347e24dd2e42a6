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

// The older line of equipment: pieces that the player and the battle heroes wear, or that lie in soul links.
// A piece's place is the detailed type of its item, 1 the weapon to 8; 5 is the body. Its position is one
// less. What a call finds holds until the next record of the server: between calls keep ids.
namespace OlderPieces {

inline constexpr std::string_view changed = "ioc_onequipchange";

inline constexpr int64_t player = -1;  // as a wearer; the heroes count from 0

LookupResult<EquipmentRecord> findPiece(int64_t id);
const std::map<int64_t, EquipmentRecord>& allPieces();
bool owns(int64_t itemId);
int64_t positionOf(const EquipmentRecord& piece);

// What is worn: by the player, or by any wearer.
List<EquipmentRecord> wornPieces();
std::map<int64_t, EquipmentRecord> piecesByPlace();
LookupResult<EquipmentRecord> pieceWornAt(int64_t place);  // what was put on last
bool isWornByPlayer(int64_t id);
int64_t firstOfQuality(int64_t leastQuality);  // the id of the first worn piece of that quality; 0: none is
int64_t firstForStars();                       // that can have stars
int64_t countWornOfSuit(int64_t id);           // pieces of its suit that its wearer has on
bool isWornByAnybody(int64_t id);
const std::map<int64_t, List<int64_t>>& wornByWearer();
std::map<int64_t, EquipmentRecord> wornByPosition(int64_t wearer = player);

List<EquipmentRecord> linkedPieces();  // in the soul links
bool isInSoulLink(int64_t id);
List<int64_t> linkPlaces();  // what lies in each; 0: it is empty
List<FetterRow> linksOf(int64_t itemId);
bool isAwake(const FetterRow& link, const std::set<int64_t>& items);  // with these worn and linked

// Spare pieces: neither worn by the player nor linked.
struct Bounds {
  int64_t quality = 6, level = 300, refining = 300;
};
List<EquipmentRecord> piecesToSpare(Bounds most = {}, const List<int64_t>& except = {});
bool isFresh(const EquipmentRecord& piece);      // never worked on
List<EquipmentRecord> piecesOf(int64_t itemId);  // worn or not

// Stacks of the bag: spare pieces up to some bounds, or from some on, and all that are fresh.
List<msg::BagItemRecord> spareStacks(Bounds most = {.quality = 5}, const List<int64_t>& except = {});
List<msg::BagItemRecord> spareStacksFrom(Bounds least = {0, 0, 0}, const List<int64_t>& except = {});
List<msg::BagItemRecord> freshStacks(int64_t leastQuality = 0, const List<int64_t>& except = {});

// Pieces for a place that the player doesn't wear, and that lie in no soul link in the same form.
List<EquipmentRecord> unwornPieces(int64_t place);
bool hasUnworn(int64_t place);
bool hasBetter(int64_t place, int64_t value);  // one of them is worth more
bool beatsWorn(int64_t place, int64_t value);  // what is worn there is worth less, or nothing is

// At its place, where another one may have to come off first.
void wear(int64_t id);
void takeOff(int64_t id);

void forgetPiece(int64_t id);

// From the server's messages.
void GS2U_EquipmentList(const msg::GS2U_EquipmentList& all);
void updatePiece(const EquipmentRecord& piece);
int64_t GS2U_ChangePlayerEquip(const msg::GS2U_ChangePlayerEquip& reply);  // gives what was taken off
void settleWish(bool isRefused);  // the last change was, or what the player wants is worn on
void GS2U_ChangeHeroEquip(const msg::GS2U_ChangeBattleHeroEquip& reply);
void GS2U_FetterEquipAdd(const msg::GS2U_FetterEquipAdd& reply);
void updateLinks(const msg::GS2U_FetterEquipRemove& links);

}  // namespace OlderPieces
}  // namespace layer
