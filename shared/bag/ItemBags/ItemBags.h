#pragma once
#include <cstdint>
#include <map>
#include <optional>
#include <string_view>

#include "config/Table.h"
#include "core/List.h"
#include "core/Registered.h"
#include "host/Callback.h"
#include "schema/ItemBags.h"

namespace layer {

using msg::BagItemRecord;

// The bags that the rules name; the server numbers more.
namespace BagType {
inline constexpr int64_t BagSpecial = 0, BagNormal = 1, BagStore = 2, EquipOn = 9, GemOn = 10, RingOn = 18,
                         BagSuit = 19, BagFragment = 20, UseItemBag = 21, SacredLoose = 31, SacredWorn = 32,
                         Blood = 36, Gem = 37, Veins = 38, Collection = 44, Ring = 56;
}

// What the feature that owns some bags wants to hear of them; all of it is told once the bags have changed.
struct BagOwner {
  enum Cause { listed, added, changed };
  List<int64_t> bags;  // none: all
  void (*put)(int64_t bag, const BagItemRecord& item, Cause cause) = nullptr;
  void (*drop)(int64_t bag, const List<int64_t>& ids) = nullptr;        // stacks that lie there no more
  void (*move)(const List<int64_t>& ids, int64_t targetBag) = nullptr;  // between its bags; else drop and put
  void (*after)(int64_t bag, bool dropped) = nullptr;                   // once for each change
};

// const OwnsBags bags{{.bags = {40, 41}, .after = [](int64_t, bool) { showPieces(); }}};
class OwnsBags : public Registered<OwnsBags> {
 public:
  explicit OwnsBags(BagOwner owner, std::source_location at = std::source_location::current())
      : Registered(at), owner(std::move(owner)) {}

  const BagOwner owner;
};

// All bags of the player. Features read them here and keep no copies. What a call gives holds until the next
// record of the server: between calls keep ids.
namespace ItemBags {

// Event: the player has other things than before, whether some have changed or whole bags came anew.
inline constexpr std::string_view itemsChanged = "ItemBagBaseClass_Changed";

const List<BagItemRecord>& itemsIn(int64_t bag);    // in no order
LookupResult<BagItemRecord> findStack(int64_t id);  // in whatever bag
int64_t bagOf(int64_t id);                          // where a stack lies; -1 nowhere
int64_t itemOfGone(int64_t id);                     // the item of a stack that is gone
int64_t changeCount(int64_t bag);                   // another number whenever that bag has changed
// The bags whose things count as the player's own.
std::map<int64_t, const List<BagItemRecord>*> countedBags();
std::optional<bool> isBound(int64_t id);  // whether a stack is bound

struct Room {
  int64_t capacity = 0, extend = 0;
};
Room room(int64_t bag);
void expand(int64_t bag, int64_t capacity);  // the server has said so
int64_t unlockedCells(int64_t bag);          // 50 as long as the server hasn't told them
int64_t freeCells(int64_t bag);              // of those

// How many the player has of an item or currency. Without a bag it is looked for in the one where such items
// lie, not in all, and pieces of features that grow don't count. What has run out never does.
int64_t countOf(int64_t itemId, int64_t bag = 0);
int64_t countInAllBags(int64_t itemId, int64_t bag = 0);  // in those bags too, and what has run out
int64_t countUnbound(int64_t itemId);
// The stacks that can be used, as counted, in the order in which they should be: bound ones first, then the smaller.
List<BagItemRecord> usableStacks(int64_t itemId);
// For whoever is asked how many to use: the largest of the bound ones, or of all if none is bound.
std::optional<BagItemRecord> largestStack(int64_t itemId);
int64_t firstUsableId(int64_t itemId);          // the id of the first one
List<BagItemRecord> allStacks(int64_t itemId);  // all, in the bags of features that grow too

int64_t secondsPastEnd(
    const BagItemRecord& item);  // seconds past its end: below 0 it has time left, 0 it never ends
bool hasRunOut(const BagItemRecord& item);

// The market asks for what could be sold. The server answers with a list of the bags that names only those
// things: it goes to the market and changes nothing here.
void askForBagItems(const List<int64_t>& bags, Callback<const msg::GS2U_item_bag_list&> answer);

// What is new since the player last looked at it.
bool isNew(int64_t id);
void markSeen(int64_t id);
void markAllSeen();  // of all; equipment stays new until the player looks at the piece

void splitStack(int64_t id, int64_t amount);  // so many of a stack become one of their own
void mergeStacks(int64_t bag);
void moveToBag(int64_t id, int64_t targetBag);
int64_t looseBag(int64_t itemId);  // where such things lie as long as they are neither worn nor stored
void takeOut(int64_t id);          // of a store, to there

// How many cells the player's VIP level opened, and the next one that opens more.
struct VipCells {
  int64_t vipLevel = 0, cells = 0;
};
std::optional<VipCells> cellsOfVip();
std::optional<VipCells> cellsOfNextVip();

void sortAsInBag(List<BagItemRecord>& items);
int64_t sortWeight(int64_t useType);  // greater for what players look for first; 0: nobody says so
bool isBetterPiece(const BagItemRecord& one, const BagItemRecord& next);  // the better piece first
List<BagItemRecord> equipmentInBag();  // the bag's equipment and lord's rings, in its order
List<BagItemRecord> itemsOfDetailedType(int64_t bag, int64_t detailedType = 0);  // 0: all
List<BagItemRecord> itemsOfType(int64_t bag, int64_t itemType);
List<BagItemRecord> itemsOfUse(int64_t bag, std::optional<int64_t> useType = {});
List<BagItemRecord> usableItems(int64_t bag = BagType::BagNormal);  // what has a use, in the bag's order
List<BagItemRecord> tradableItems();                                // what the player could sell to others

std::map<int64_t, int64_t> fashionsOfSuits();  // fashions of each suit of the player's career, at least 1

// What adds to the time that the game plays by itself, and the first stack of each potion that gives more
// experience; the lowest quality first.
List<BagItemRecord> offlineTimeCards();
List<BagItemRecord> experiencePotions();
std::optional<int64_t> experienceOfBuff(int64_t buffId);  // how much more such a potion's buff gives
int64_t experienceAdded();                                // by the best one that works now

// Does what this kind of item is for. Leave and back are run around a jump to another screen.
void useItem(const BagItemRecord& item, Callback<> leave = {}, Callback<> back = {});
// Asks first when the buff that so many of an item give is of little use now, or would replace another one.
void askForBuff(int64_t itemId, int64_t count, Callback<> use);
// The same for whatever may be lost with so many of an item: such a buff, or hours beyond the limit.
void askBeforeUse(int64_t itemId, int64_t count, Callback<> use);
// Uses so many of a stack, once the player has agreed to what that costs, and has it.
void useStack(int64_t id, int64_t count, int64_t param = 0, Callback<> leave = {}, Callback<> back = {});
void useUnasked(int64_t id, int64_t count, int64_t param, int64_t bag);  // several in a row
bool useNow(int64_t id, int64_t count, int64_t param, int64_t bag);  // what a button does; false: held back

// What a button asked for last. Until its answer comes, changes of the bags are part of it.
struct UseRequest {
  int64_t count = 1;
  int64_t level = 0;       // of the player, then
  int64_t usedBefore = 0;  // how often that item had been used
  bool isUsing = false;
};
const UseRequest& lastUse();
void endUse();

// How often an item was used, when some uses are free; and how often one may be used today, or nothing when
// that has no limit. Items of one group share their limit.
int64_t timesUsed(int64_t itemId);
std::optional<int64_t> usesLeftToday(int64_t itemId);

}  // namespace ItemBags
}  // namespace layer
