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

// The numbers of the bags that several features name. There are more: an item's row tells its bag (BagType).
namespace BagType {
inline constexpr int64_t BagSpecial = 0, BagNormal = 1, BagStore = 2, EquipOn = 9, GemOn = 10, RingOn = 18,
                         BagSuit = 19, BagFragment = 20, UseItemBag = 21, SacredLoose = 31, SacredWorn = 32,
                         Blood = 36, Gem = 37, Veins = 38, Collection = 44, Ring = 56;
}

// A feature that keeps its things in some bags is told of their changes. When it is called, ItemBags
// already knows the new contents.
struct BagOwner {
  enum Cause { listed, added, changed };  // listed: the server has told the whole bag
  List<int64_t> bags;                     // none: all bags
  void (*put)(int64_t bag, const BagItemRecord& item, Cause cause) = nullptr;
  void (*drop)(int64_t bag, const List<int64_t>& ids) = nullptr;  // these stacks have left the bag
  // Stacks have moved between two bags of this owner. Without this function, drop and put are called.
  void (*move)(const List<int64_t>& ids, int64_t targetBag) = nullptr;
  void (*after)(int64_t bag, bool dropped) = nullptr;  // called last, for each bag that has changed
};

// The feature declares it in its source:
//
//   const OwnsBags bags{{.bags = {40, 41}, .after = [](int64_t, bool) { showPieces(); }}};
class OwnsBags : public Registered<OwnsBags> {
 public:
  explicit OwnsBags(BagOwner owner, std::source_location at = std::source_location::current())
      : Registered(at), owner(std::move(owner)) {}

  const BagOwner owner;
};

// All bags of the player. Features read them here and keep no copies. Stacks that a function returns by
// reference are valid until the server's next message: keep their ids.
namespace ItemBags {

// Event: the bags have changed, or how often items can still be used today.
inline constexpr std::string_view itemsChanged = "ItemBagBaseClass_Changed";

const List<BagItemRecord>& itemsIn(int64_t bag);    // unsorted; see sortAsInBag()
LookupResult<BagItemRecord> findStack(int64_t id);  // in any bag
int64_t bagOf(int64_t id);                          // the bag that the stack is in, or -1
int64_t itemOfGone(int64_t id);    // the item of a stack that the player doesn't have any more
int64_t changeCount(int64_t bag);  // another number each time that this bag has changed
// The normal bag, the store, and the bags of some features. countOf() looks into no others, unless one is
// named.
std::map<int64_t, const List<BagItemRecord>*> countedBags();
std::optional<bool> isBound(int64_t id);  // nothing if the player has no such stack

struct Room {
  int64_t capacity = 0, extend = 0;  // the bag's cells, and those that were added
};
Room room(int64_t bag);
void expand(int64_t bag, int64_t capacity);  // the server has told that the bag is larger now
int64_t unlockedCells(int64_t bag);          // 50 until the server has told them
int64_t freeCells(int64_t bag);

// How many the player has of an item or currency; what has run out doesn't count. Only one bag is looked
// into: `bag`, or else the one in which such items lie, if countedBags() has it.
int64_t countOf(int64_t itemId, int64_t bag = 0);
// Also counts what has run out, and looks into the bag of the feature that the item belongs to.
int64_t countInOwnBag(int64_t itemId, int64_t bag = 0);
int64_t countUnbound(int64_t itemId);
// The stacks of an item that haven't run out, in the order in which they are best used: bound ones first,
// then the smaller ones.
List<BagItemRecord> usableStacks(int64_t itemId);
// The stack to offer when the player is asked how many to use: the largest bound one,
// or the largest if none is bound.
std::optional<BagItemRecord> largestStack(int64_t itemId);
int64_t firstUsableId(int64_t itemId);               // the id of the first of usableStacks(), or 0
List<BagItemRecord> stacksInOwnBag(int64_t itemId);  // the stacks that count for countInOwnBag()

// The seconds since the item has run out; below 0: those that it still has; 0: it never runs out.
int64_t secondsPastEnd(const BagItemRecord& item);
bool hasRunOut(const BagItemRecord& item);

// For the market: asks the server what of these bags could be sold. The answer looks like news of the bags,
// but names only those items. So it goes to the market, and the bags stay as they are.
void askForBagItems(const List<int64_t>& bags, Callback<const msg::GS2U_item_bag_list&> answer);

// A stack is new until the player has looked at it.
bool isNew(int64_t id);
void markSeen(int64_t id);
void markAllSeen();  // all but equipment, which stays new until the player looks at the single piece

void splitStack(int64_t id, int64_t amount);  // makes a second stack with `amount` of its items
void mergeStacks(int64_t bag);
void moveToBag(int64_t id, int64_t targetBag);
int64_t looseBag(int64_t itemId);  // the bag for such items while they are neither worn nor stored
void takeOut(int64_t id);          // moves a stored stack to that bag

// The cells that the player's VIP level gives, and the next level that gives more.
struct VipCells {
  int64_t vipLevel = 0, cells = 0;
};
std::optional<VipCells> cellsOfVip();
std::optional<VipCells> cellsOfNextVip();

void sortAsInBag(List<BagItemRecord>& items);  // in the order in which the bag's screen shows them
int64_t sortWeight(int64_t useType);  // from the setup: the greater, the further in front; 0: not told
bool isBetterPiece(const BagItemRecord& one, const BagItemRecord& next);  // sorts equipment, the best first
List<BagItemRecord> equipmentInBag();  // the equipment and lord's rings in the normal bag, sorted
List<BagItemRecord> itemsOfDetailedType(int64_t bag, int64_t detailedType = 0);  // 0: all
List<BagItemRecord> itemsOfType(int64_t bag, int64_t itemType);
List<BagItemRecord> itemsOfUse(int64_t bag, std::optional<int64_t> useType = {});
List<BagItemRecord> usableItems(int64_t bag = BagType::BagNormal);  // sorted
List<BagItemRecord> tradableItems();                                // what the player could sell to others

// How many fashions the player has of each suit of their career; 1 also stands for none.
std::map<int64_t, int64_t> fashionsOfSuits();

// Cards that add to the time in which the game plays on without the player, and the first stack of each
// potion that gives more experience. The lowest quality comes first.
List<BagItemRecord> offlineTimeCards();
List<BagItemRecord> experiencePotions();
std::optional<int64_t> experienceOfBuff(int64_t buffId);  // the percentage that such a potion's buff adds
int64_t experienceAdded();  // that of the best such buff that the player has now

// Does what the item is for. If that opens another screen, `leave` is called before
// it, and `back` when it closes.
void useItem(const BagItemRecord& item, Callback<> leave = {}, Callback<> back = {});
// Calls `use` for an item that gives a buff. If that buff does little now, or would replace another one, the
// player is asked first.
void askForBuff(int64_t itemId, int64_t count, Callback<> use);
// The same for any item: the player is also asked if offline time beyond the limit would be lost.
void askBeforeUse(int64_t itemId, int64_t count, Callback<> use);
// Uses `count` of a stack. If that costs something, such as a key, the player is asked first, and offered
// what they lack. `param` goes to the server, and depends on the item: for a chest, it is the item to take.
void useStack(int64_t id, int64_t count, int64_t param = 0, Callback<> leave = {}, Callback<> back = {});
void useUnasked(int64_t id, int64_t count, int64_t param, int64_t bag);  // for several uses in a row
bool useNow(int64_t id, int64_t count, int64_t param, int64_t bag);      // false: the last one isn't over

// The last use that the player has asked for. While isUsing, the answer is
// awaited, and the bags still change.
struct UseRequest {
  int64_t count = 1;
  int64_t level = 0;       // the player's level at the last use, theirs or the assistant's
  int64_t usedBefore = 0;  // how often the item had been used before
  bool isUsing = false;
};
const UseRequest& lastUse();
void endUse();

// How often an item was used of which some uses are free.
int64_t timesUsed(int64_t itemId);
// How often an item may still be used today; nothing: there is no limit. Items
// of one group share their limit.
std::optional<int64_t> usesLeftToday(int64_t itemId);

}  // namespace ItemBags
}  // namespace layer
