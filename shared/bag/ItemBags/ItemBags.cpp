/*
 * Holds the contents of the player's bags as the server tells them, answers questions about them,
 * and passes changes on. A stack is indexed twice, by its id in State::places and by its item in
 * Bag::byItem; put(), remove() and emptyBag() keep both in step with Bag::items. A message handler
 * first changes this state and notes in Changes what happened to which bag. Then tellAll() gives
 * the changed bags new numbers and calls their owners, and events for the screens come last.
 */
#include "shared/bag/ItemBags/ItemBags.h"

#include "config/ItemType.h"
#include "core/EventHandler.h"
#include "core/lookUp.h"
#include "core/textAndNumbers.h"
#include "core/timer.h"
#include "host/Items.h"
#include "host/Notices.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "screens/RedrawEvent.h"
#include "shared/bag/ItemBags/changes.h"
#include "shared/bag/ItemBags/use.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/notices/say.h"
#include "shared/player/Currencies.h"

namespace layer {
namespace {

using Ids = List<int64_t>;
constexpr int64_t nowhere = -1;

// Each index into `items` stands in exactly one list of byItem, that of the stack's item. The
// order of `items` means nothing, since remove() fills gaps from the end. A list in byItem may be
// empty once the last stack of its item is gone.
struct Bag {
  ItemBags::Room room = {};
  int64_t changes = 0;
  List<BagItemRecord> items = {};
  std::unordered_map<int64_t, List<int64_t>> byItem = {};  // by item: the indices of its stacks in `items`
};

struct Place {
  int64_t bag = nowhere, index = 0;
};

struct State {
  std::map<int64_t, Bag> bags;
  std::unordered_map<int64_t, Place> places;        // by stack
  // Lets owners learn in drop() which item a stack was, when findStack() no longer knows it.
  // Stacks that only change bags aren't entered. A list with the normal bag starts it afresh.
  std::unordered_map<int64_t, int64_t> gone;        // the items of stacks that are gone, by stack
  Ids ofMarket;                                     // the bags that askForBagItems() has asked for last
  Callback<const msg::GS2U_item_bag_list&> market;  // set while it awaits the answer
};
AccountState<State> state;

int64_t allChanges = 0;  // counts on after a new login, so that no bag gets a number that it had before

// Reading a bag that the server hasn't told yet gives a shared empty one, and makes no entry in
// state->bags.
const Bag& bagAt(int64_t bag) {
  static const Bag none;
  auto found = lookUp(state->bags, bag);
  return found ? *found : none;
}

// The index must be valid and entered in byItem, as the result of the search is used unchecked.
int64_t& placeOf(Bag& bag, int64_t index) {  // the entry in Bag::byItem for the stack at this index
  return *std::ranges::find(bag.byItem.at(bag.items[index].m_cfg_id), index);
}

// The stack must be in the bag `from`. Removing index 1 of A, B, C, D moves D there: D's entry in
// byItem and its place change from 3 to 1, and the list shrinks to A, D, C. placeOf() reads the
// item from bag.items, so it has to be called before the record is overwritten or popped.
void remove(int64_t id, int64_t from) {
  auto found = state->places.find(id);
  int64_t index = found->second.index;
  state->places.erase(found);
  Bag& bag = state->bags[from];
  bag.byItem[bag.items[index].m_cfg_id].erase(&placeOf(bag, index));
  if (int64_t last = bag.items.size() - 1; index != last) {  // the last item moves into the gap
    placeOf(bag, last) = index;
    bag.items[index] = bag.items[last];
    state->places[bag.items[index].m_id].index = index;
  }
  bag.items.pop_back();
}

// What a message has changed in one bag.
struct Change {
  Ids dropped = {};
  // Points to a list of the message or of its handler, which must outlive the Changes. Null means
  // that the bag only lost stacks or changed its size; an empty list still counts as an update.
  const List<BagItemRecord>* updated = nullptr;
  List<BagOwner::Cause> causes = {};  // one for each of `updated`
  int64_t otherBag = nowhere;         // the bag to or from which stacks were moved
};
using Changes = std::map<int64_t, Change>;

// Creates the bag if it is new. The returned reference stays valid while put() adds entries for
// other bags, because Changes is a std::map.
Change& resize(int64_t bag, int64_t capacity, int64_t extend, Changes& changes) {
  state->bags[bag].room = {capacity, extend};
  return changes[bag];
}

// Puts the stack at the end of the bag `to`, taking it out of wherever it was. If that was another
// bag, the stack is noted as dropped there. `item` must not refer to a record inside a bag,
// because remove() may overwrite that record before it is copied.
BagOwner::Cause put(const BagItemRecord& item, int64_t to, Changes& changes) {
  BagOwner::Cause cause = BagOwner::added;
  auto [place, isNew] = state->places.try_emplace(item.m_id);
  if (!isNew) {
    int64_t from = place->second.bag;
    if (from == to) cause = BagOwner::changed;
    else changes[from].dropped.push_back(item.m_id);
    remove(item.m_id, from);
    // remove() has erased the entry that `place` pointed to, so a new one is made.
    place = state->places.try_emplace(item.m_id).first;
  }
  Bag& bag = state->bags[to];
  place->second = {to, bag.items.size()};
  bag.byItem[item.m_cfg_id].push_back(bag.items.size());
  bag.items.push_back(item);
  return cause;
}

// Empties the bag, and returns what it held.
List<BagItemRecord> emptyBag(int64_t number) {
  // Room and change number stay. Nothing is noted in `gone`, because the caller can tell only
  // after the new contents are in whether a stack is really lost.
  Bag& bag = state->bags[number];
  for (const auto& item : bag.items) state->places.erase(item.m_id);
  bag.byItem.clear();
  return std::exchange(bag.items, {});
}

using Numbers = std::pair<int64_t, int64_t>;  // from the first to the last
bool isAmong(std::span<const Numbers> bags, int64_t bag) {
  return std::ranges::any_of(
      bags, [=](const Numbers& some) { return some.first <= bag && bag <= some.second; });
}

// The server may tell some bags of features in several lists, one after the other, so a list adds to what
// they hold (comesInParts). But a list that also has the normal bag is the first one of a login: it empties
// the bags of startsAnew, even if it doesn't name them, and all others that it names.
bool comesInParts(int64_t bag) {
  // With a list that lacks the normal bag, these bags keep their stacks and get the listed ones on
  // top; any other listed bag is replaced.
  static constexpr Numbers bags[] = {{3, 17}, {22, 23}, {29, 30}, {38, 44}, {61, 63}};
  return isAmong(bags, bag);
}
bool startsAnew(int64_t bag) {
  static constexpr Numbers bags[] = {{3, 8}, {11, 17}, {22, 23}, {29, 30}};
  return isAmong(bags, bag);
}

bool owns(const BagOwner& owner, int64_t bag) { return owner.bags.empty() || contains(owner.bags, bag); }

void tellOwner(const BagOwner& owner, int64_t bag, const Change& change) {
  if (!owns(owner, bag)) return;
  // For an owner of bags 40 and 41 that has a move function, a transfer from 40 to 41 gives
  // move(ids, 41) and after(40, true), then after(41, false). The put for 41 is left out, as move
  // has told it already.
  bool within = owner.move && change.otherBag != nowhere && owns(owner, change.otherBag);
  if (change.updated && owner.put && !within)
    for (int64_t i = 0; i < change.updated->size(); ++i)
      guarded([&] { owner.put(bag, (*change.updated)[i], change.causes[i]); });
  if (!change.dropped.empty()) {
    if (within) guarded([&] { owner.move(change.dropped, change.otherBag); });
    else if (owner.drop) guarded([&] { owner.drop(bag, change.dropped); });
  }
  if (owner.after) guarded([&] { owner.after(bag, !change.dropped.empty()); });
}

// Owners first hear of the bags that only lost items, then of those that got some: an
// item may have moved between them.
void tellAll(const Changes& changes) {
  // All numbers are given before the first owner is called, so an owner that compares
  // changeCount() of another changed bag doesn't see an old one.
  for (const auto& [bag, change] : changes) state->bags[bag].changes = ++allChanges;
  for (bool updated : {false, true})
    for (const auto& [bag, change] : changes)
      if (bool(change.updated) == updated)
        for (const OwnsBags* owns : OwnsBags::all()) tellOwner(owns->owner, bag, change);
}

}  // namespace

namespace ItemBags {
namespace {

// An answer may name fewer bags than were asked for, but no others. An empty list passes too.
bool isOfMarket(const msg::GS2U_item_bag_list& list) {
  return std::ranges::all_of(
      list.m_bag_list, [](const auto& bag) { return contains(state->ofMarket, bag.m_bag_type); });
}
// True if the listed stacks all lie in the named bags already; amounts aren't compared, and stacks
// that the list leaves out don't matter. The market's answer names only part of a bag, so handling
// it as news would throw out the rest.
bool tellsNothingNew(const msg::GS2U_item_bag_list& list) {
  return std::ranges::all_of(list.m_bag_list, [](const auto& bag) {
    return std::ranges::all_of(
        bag.m_item_list, [&](const auto& item) { return bagOf(item.m_id) == bag.m_bag_type; });
  });
}

void GS2U_item_bag_list_netcallback(const msg::GS2U_item_bag_list& list) {
  if (asked<msg::U2GS_RequesBagItemList>()) {
    // The callback is taken out of the state before it runs, so it may ask for the next bags
    // itself without its new callback being lost.
    if (state->market) return std::exchange(state->market, {})(list);
    if (tellsNothingNew(list)) return;  // an answer for the market that nobody awaits any more
  }
  Changes changes;
  std::vector<std::pair<int64_t, List<BagItemRecord>>> before;
  bool whole = std::ranges::find(list.m_bag_list, BagType::BagNormal, [](auto& bag) {
                 return bag.m_bag_type;
               }) != list.m_bag_list.end();
  if (whole) {
    // Must come before the comparison below, which enters the stacks that are missing from this
    // list.
    state->gone.clear();
    for (const auto& [bag, held] : state->bags)
      if (startsAnew(bag)) before.emplace_back(bag, emptyBag(bag));
  }
  for (const auto& listed : list.m_bag_list) {
    int64_t bag = listed.m_bag_type;
    // With a whole list, bag 5 was emptied above, and doing it again could take out what an
    // earlier entry has put in; bags 2 and 40 are emptied here. Without the normal bag in the
    // list, only bag 2 of these three is emptied.
    if (whole ? !startsAnew(bag) : !comesInParts(bag)) before.emplace_back(bag, emptyBag(bag));
    Change& change = resize(bag, listed.m_capacity, listed.m_extend, changes);
    for (const auto& item : listed.m_item_list) put(item, bag, changes);
    change.updated = &listed.m_item_list;
    // What put() returns is ignored: the stacks were taken out beforehand and would look added.
    // The zero value must remain BagOwner::listed for this to work.
    change.causes = List<BagOwner::Cause>(listed.m_item_list.size());  // the first value: BagOwner::listed
  }
  // put() can't notice that a stack from an emptied bag has moved, as its place was erased. So old
  // and new places are compared here: a stack now in another bag is only dropped from the old one,
  // and one that is nowhere is also noted as gone.
  for (const auto& [bag, items] : before)
    for (const auto& item : items)
      if (int64_t now = bagOf(item.m_id); now != bag) {
        changes[bag].dropped.push_back(item.m_id);
        if (now == nowhere) state->gone[item.m_id] = item.m_cfg_id;
      }
  tellAll(changes);
  eventHub::emit(itemsChanged);
}

// Used after single changes, transfers and a new bag size. A list of whole bags raises only
// itemsChanged.
void tellCountsChanged() {
  for (auto event :
       {"TheSeaOfDemonsBattlePanel_RefreshKeyCount", "ColdWindForestBattlePanel_RefreshKeyCount",
        "ResourceTreasurePanel_RefreshKeyCount", "ItemChange"})
    eventHub::emit(event);
  eventHub::emit(itemsChanged);
}

void GS2U_item_bag_change_netcallback(const msg::GS2U_item_bag_change& news) {
  int64_t bag = news.m_bag_type;
  Changes changes;
  Change& change = resize(bag, news.m_capacity, news.m_extend, changes);
  change.updated = &news.m_update_item_list;
  for (const auto& item : news.m_update_item_list) change.causes.push_back(put(item, bag, changes));
  for (int64_t id : news.m_delete_item_list)
    if (auto item = findStack(id); item && bagOf(id) == bag) {
      change.dropped.push_back(id);
      // `item` points into the bag, so its item id has to be read before remove() changes the
      // records.
      state->gone[id] = item->m_cfg_id;
      remove(id, bag);
    }
  tellAll(changes);
  tellCountsChanged();
}

void GS2U_item_bag_transfer_netcallback(const msg::GS2U_item_bag_transfer& reply) {
  int64_t from = reply.m_bag_type, to = reply.m_target_bag_type;
  if (refused(reply.m_error)) return;
  List<BagItemRecord> moved;
  Changes changes;
  // The records are copied first, because put() rearranges the bag that they come from. Stacks
  // that aren't in the source bag are skipped.
  for (int64_t id : reply.m_ids)
    if (auto item = findStack(id); item && bagOf(id) == from) moved.push_back(*item);
  if (moved.empty() || from == to) return;
  // put() also fills the dropped ids of the source bag. With otherBag set on both sides,
  // tellOwner() can recognise a move within one owner.
  for (const auto& item : moved) changes[to].causes.push_back(put(item, to, changes));
  changes[from].otherBag = to;
  changes[to].updated = &moved;
  changes[to].otherBag = from;
  tellAll(changes);
  tellCountsChanged();
}

void GS2U_EqReplaceNotice_netcallback(const msg::GS2U_EqReplaceNotice& notice) {
  std::string all;
  for (const auto& [itemId, count] : notice.m_ret_cost)
    all += str(all.empty() ? "" : ScriptCallHost::phrase("，"), ItemDisplay::itemName(itemId), "×", count);
  ScriptCallHost::ShowFloatText(ScriptCallHost::phrase("AutoExport2253", all));
}

const Handlers handlers{
    GS2U_EqReplaceNotice_netcallback, GS2U_item_bag_list_netcallback, GS2U_item_bag_change_netcallback,
    GS2U_item_bag_transfer_netcallback};

const RedrawEvent bags{itemsChanged, RedrawEvent::nextFrame};
const EventHandler madeAnew{message::reconnected, endUse};  // earlier requests get no answer any more

void reg() {
  // No use counts as running when the handlers are put in place or taken away, so a lost answer
  // can't block later uses.
  endUse();
  handlers.reg();
  replies.reg();
  useHandlers.reg();
}
void unreg() {
  handlers.unreg();
  replies.unreg();
  useHandlers.unreg();
}

// See countedBags().
bool isCounted(int64_t bag) {
  static constexpr Numbers bags[] = {{1, 2}, {10, 10}, {19, 21}, {31, 37}, {56, 56}, {59, 60}};
  return isAmong(bags, bag);
}

// The bag in which such items lie while they are loose. Items of the bags up to 18, which are for worn and
// stored things, lie in the normal bag.
int64_t bagOfItem(int64_t itemId) {
  // A row with bag 31 gives 31; one with bag 9 gives the normal bag.
  int64_t bag = ScriptCallHost::GetItemBagType(itemId);
  return bag > BagType::RingOn ? bag : BagType::BagNormal;
}

// The bag that the item's row names, in which its feature looks for it.
int64_t ownBag(int64_t itemId) {
  // Unlike bagOfItem(), this keeps the low numbers: a row with bag 9 gives 9. Only numbers below 1
  // become the normal bag.
  return std::max(ScriptCallHost::GetItemBagType(itemId), BagType::BagNormal);
}

// A currency has two item ids: 5 and 1005 both mean type 5. Ids such as 500, which gives -500, or
// 1043, which gives 43, are no currencies here.
std::optional<int64_t> currency(int64_t itemId) {
  constexpr int64_t last = 42;  // later currencies can't be counted as items
  int64_t type = itemId < 100 ? itemId : itemId - 1000;
  if (type < 0 || type > last) return {};
  return PlayerInfo::currencyAmount(type);
}

template <class Is>
int64_t sumStacks(int64_t bag, int64_t itemId, Is&& is) {
  const Bag& held = bagAt(bag);
  auto stacks = lookUp(held.byItem, itemId);
  if (!stacks) return 0;
  int64_t sum = 0;
  for (int64_t index : *stacks)
    if (const BagItemRecord& item = held.items[index]; is(item)) sum = math::sum(sum, item.m_amount);
  return sum;
}

}  // namespace

const List<BagItemRecord>& itemsIn(int64_t bag) { return bagAt(bag).items; }

// The result points into Bag::items, where put() and remove() may overwrite it; copy what is
// needed before calling them.
LookupResult<BagItemRecord> findStack(int64_t id) {
  auto place = lookUp(state->places, id);
  return place ? &bagAt(place->bag).items[place->index] : nullptr;
}

int64_t bagOf(int64_t id) {
  auto place = lookUp(state->places, id);
  return place ? place->bag : nowhere;
}

std::map<int64_t, const List<BagItemRecord>*> countedBags() {
  std::map<int64_t, const List<BagItemRecord>*> bags;
  for (const auto& [number, bag] : state->bags)
    if (isCounted(number)) bags[number] = &bag.items;
  return bags;
}

int64_t itemOfGone(int64_t id) { return valueAt(state->gone, id); }

int64_t changeCount(int64_t bag) { return bagAt(bag).changes; }
Room room(int64_t bag) { return bagAt(bag).room; }
void expand(int64_t bag, int64_t capacity) {
  Changes changes;
  // The number of added cells is kept. As no stacks are noted, owners get only their after
  // function called.
  resize(bag, capacity, room(bag).extend, changes);
  tellAll(changes);
  tellCountsChanged();
}

int64_t countOf(int64_t itemId, int64_t bag) {
  if (auto amount = currency(itemId)) return *amount;
  // `bag` is filled in within the condition. An item whose row names bag 40 counts as 0 here,
  // although stacks may lie there, unless the caller names that bag.
  if (bag == 0 && !isCounted(bag = bagOfItem(itemId))) return 0;
  return sumStacks(bag, itemId, [](auto& item) { return !hasRunOut(item); });
}

int64_t countInOwnBag(int64_t itemId, int64_t bag) {
  if (auto amount = currency(itemId)) return *amount;
  if (bag == 0) bag = ownBag(itemId);
  return sumStacks(bag, itemId, [](auto&) { return true; });
}

// Doesn't look for currencies, and doesn't check whether the bag is a counted one.
int64_t countUnbound(int64_t itemId) {
  return sumStacks(
      bagOfItem(itemId), itemId, [](auto& item) { return item.m_bind == 0 && !hasRunOut(item); });
}

static List<BagItemRecord> stacksOf(int64_t itemId, const Bag& bag) {
  List<BagItemRecord> stacks;
  if (auto found = lookUp(bag.byItem, itemId); found && ScriptCallHost::ExistItem(itemId))
    for (int64_t index : *found) stacks.push_back(bag.items[index]);
  return stacks;
}
List<BagItemRecord> usableStacks(int64_t itemId) {
  auto stacks = stacksOf(itemId, bagAt(bagOfItem(itemId)));
  erase_if(stacks, hasRunOut);
  // false sorts before true, so bound stacks come first: bound 5, unbound 2 and bound 3 become
  // bound 3, bound 5, unbound 2. Equal ones keep their order in the bag.
  std::ranges::stable_sort(
      stacks, {}, [](const BagItemRecord& stack) { return std::pair(stack.m_bind != 1, stack.m_amount); });
  return stacks;
}
std::optional<BagItemRecord> largestStack(int64_t itemId) {
  const auto stacks = usableStacks(itemId);
  // The comparison is turned round for the maximum: of bound 5, bound 3 and unbound 9 it picks
  // bound 5.
  const auto largest = std::ranges::max_element(
      stacks, {}, [](const BagItemRecord& stack) { return std::pair(stack.m_bind == 1, stack.m_amount); });
  return largest == stacks.end() ? std::nullopt : std::optional(*largest);
}
int64_t firstUsableId(int64_t itemId) {
  const auto stacks = usableStacks(itemId);
  return stacks.empty() ? 0 : stacks[0].m_id;
}
List<BagItemRecord> stacksInOwnBag(int64_t itemId) { return stacksOf(itemId, bagAt(ownBag(itemId))); }

int64_t unlockedCells(int64_t bag) {
  constexpr int64_t untold = 50;
  int64_t capacity = room(bag).capacity;
  return capacity ? capacity : untold;
}
int64_t freeCells(int64_t bag) {
  // A bag can hold more stacks than it has cells: 53 stacks in 50 cells give 0, not -3.
  return std::max<int64_t>(math::difference(unlockedCells(bag), itemsIn(bag).size()), 0);
}

int64_t secondsPastEnd(const BagItemRecord& item) {
  return item.m_expire_time == 0 ? 0 : math::difference(math::floor(timer::time()), item.m_expire_time);
}
// In the very second of the end the difference is still 0, so the stack counts as usable until the
// next one.
bool hasRunOut(const BagItemRecord& item) { return secondsPastEnd(item) > 0; }

int64_t looseBag(int64_t itemId) {
  using namespace ItemType;
  // These types stay in the bag that their row names, even if its number is low. With bag 12 in
  // the row, a rune goes to 12, while an item of another type goes to the normal bag.
  constexpr int64_t inOwnBags[] = {soul,           rune,          holyEquipment, petEquipment,
                                   mountEquipment, wingEquipment, cardPiece};
  return contains(inOwnBags, ScriptCallHost::GetItemType(itemId)) ? ownBag(itemId) : bagOfItem(itemId);
}
void takeOut(int64_t id) {
  if (auto item = findStack(id)) moveToBag(id, looseBag(item->m_cfg_id));
}

// Both fields are set before sending, because isOfMarket() and the list handler read them when the
// answer comes. A second call replaces a callback that still waits. Once `otherwise` has cleared
// it, a late answer is left to tellsNothingNew().
void askForBagItems(const List<int64_t>& bags, Callback<const msg::GS2U_item_bag_list&> answer) {
  state->ofMarket = bags;
  state->market = std::move(answer);
  send(
      msg::U2GS_RequesBagItemList{.m_is_bind = false, .m_bag_ids = bags}, when<isOfMarket>(),
      {.otherwise = [] { state->market = {}; }});
}

// The item's row in the setup "SpecialSale", or nothing.
static Value specialSaleOf(int64_t itemId) {
  // The first column is the item id, and the returned row includes it. Empty rows are skipped
  // before that column is read, and the first match wins.
  for (const auto& entry : ScriptCallHost::GetGlobalSetupTextParam2("SpecialSale"))
    if (!entry.empty() && entry[0] == itemId) return Value::Values(entry.begin(), entry.end());
  return {};
}

namespace byName {
// Callers by name may pass no item, which counts as 0.
static int64_t GetItemCount(std::optional<int64_t> itemId, int64_t bag) {
  return itemId ? countOf(*itemId, bag) : 0;
}
}  // namespace byName
}  // namespace ItemBags

namespace ItemBagBaseClass = ItemBags;  // its name outside the layer
MODULE(
    "manager/ItemBagBaseClass", ItemBagBaseClass, reg, unreg, byName::GetItemCount,
    knownAs("GetFirstUseItemId64", orNothing<firstUsableId>), knownAs("GetSpecialSaleItem", specialSaleOf),
    knownAs("GetItemSortWeight", sortWeight))

}  // namespace layer
