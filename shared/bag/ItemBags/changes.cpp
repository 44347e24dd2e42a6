#include "shared/bag/ItemBags/changes.h"

#include "config/MapAi.h"
#include "core/Module.h"
#include "core/eventHub.h"
#include "core/textAndNumbers.h"
#include "core/timer.h"
#include "host/GameSceneManager.h"
#include "host/Notices.h"
#include "host/Texts.h"
#include "schema/Host.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/bag/ItemBags/use.h"
#include "shared/equipment/EquipManager/EquipManager.h"
#include "shared/guides/StrengthenManager.h"
#include "shared/items/PushItemManager/PushItemManager.h"
#include "shared/notices/say.h"

namespace layer {

using eventHub::onmsg;

namespace ItemBags {
namespace {

struct Split {  // the next stack of this item that comes within 10 s was split off another: it isn't new
  int64_t itemId = 0;
  double asked = 0;  // when the server was asked to split the stack
  bool makes(int64_t id) const { return itemId == id && timer::time() - asked < 10; }
};
struct State {
  std::set<int64_t> isNew;
  std::set<int64_t> moved;  // stacks that have left one bag, and come into another with the same change
  Split split;
  std::set<int64_t> functions;  // the functions whose red dots may have changed
};
AccountState<State> state;

bool isAtHand(int64_t bag) {  // the player sees and uses the things in this bag
  return bag == BagType::BagNormal || bag == BagType::BagStore || (bag >= 19 && bag <= 21) ||
         bag == BagType::SacredLoose || bag == BagType::SacredWorn || bag == BagType::Gem ||
         bag == BagType::Ring;
}
// Whether new things in this bag are marked, and offered to the player. Rings and worn pieces aren't.
bool tellsOfNews(int64_t bag) {
  return bag == BagType::BagNormal || (bag >= 19 && bag <= 21) || bag == BagType::SacredLoose ||
         bag == BagType::Gem;
}
// The bags into which treasure hunts put what was found.
bool isWarehouse(int64_t bag) { return bag >= 50 && bag <= 58 && bag != BagType::Ring; }

// Red dots

constexpr int64_t anyFunction = -1, keepsakesFunction = 119;

void refreshRedPoints() {
  const auto functions = std::exchange(state->functions, {});
  if (functions.contains(anyFunction) || functions.contains(keepsakesFunction))
    callFeature("KeepSakeManager.DataAssortment");
}

// While stacks are merged, the stacks that come are what the player already had.
bool isMerging() { return message::awaitsReply(msg::GS2U_item_bag_merge::id); }

void itemChanged(int64_t itemId, bool isGone) {
  auto item = ItemData.Get(itemId);
  if (!item) return;
  state->functions.insert(item->RedPointFlash.begin(), item->RedPointFlash.end());
  constexpr int64_t guardian = 40, lastingGuardian = 41, title = 88, titleHints = 9;
  if (item->DetailedType == title) StrengthenManager::checkGroup(titleHints);
  else if (!isGone && (item->DetailedType == guardian || item->DetailedType == lastingGuardian))
    PushItemManager::holdBack(false);
}

// The next functions tell the player and other features what a change of the bags means. Their events bring
// single stacks, or the id of one that has left; screens that draw all their cells anew hear itemsChanged
// instead.

void drop(int64_t bag, const List<int64_t>& ids) {
  bool toOrFromStore = bag == BagType::BagStore;
  for (int64_t id : ids) {
    int64_t now = bagOf(id);
    bool isGone = now == -1;
    if (isGone) state->isNew.erase(id);
    else if (!isWarehouse(bag)) state->moved.insert(id);
    if (!isAtHand(bag)) continue;
    itemChanged(isGone ? itemOfGone(id) : findStack(id)->m_cfg_id, isGone);
    if (isMerging()) continue;
    if (now == BagType::BagStore) toOrFromStore = true;
    if (bag == BagType::BagStore && now == BagType::Ring) PushItemManager::offerSoon(*findStack(id));
    onmsg(
        now == BagType::BagStore              ? "PlayerItemBagPanel_ApplyFly"
        : bag == BagType::BagStore && !isGone ? "StoreBagPanel_ApplyFly"
                                              : "PlayerItemBagPanel_RemoveItem",
        id);
  }
  if (toOrFromStore) onmsg(PushItemManager::showFirst);
}

void put(int64_t bag, const BagItemRecord& item, BagOwner::Cause cause) {
  bool wasMoved = state->moved.erase(item.m_id);
  if (!isAtHand(bag)) return;
  if (cause == BagOwner::listed) {  // all bags are told anew: earlier requests get no answer any more
    state->split = {};
    state->functions.insert(anyFunction);
    return;
  }
  itemChanged(item.m_cfg_id, false);
  if (isMerging()) return;
  bool isStore = bag == BagType::BagStore;
  if (cause == BagOwner::changed) {
    onmsg("PlayerItemBagPanel_UpdateItem", Value::object(item));
    if (!isStore) PushItemManager::offerItem(item);
    return;
  }
  bool isPart = state->split.makes(item.m_cfg_id);
  if (isPart) state->split = {};
  if (tellsOfNews(bag) && !isPart && !wasMoved) {
    state->isNew.insert(item.m_id);
    PushItemManager::offerSoon(item);
  }
  onmsg(isStore ? "StoreBagPanel_AddItem" : "PlayerItemBagPanel_AddItem", Value::object(item));
}

// Red dots are renewed in the next frame, or a second after the last change while an item is used or the
// player fights a personal boss.
void refreshSoon(int64_t bag, bool) {
  if (!isAtHand(bag)) return;
  bool isBusy = lastUse().isUsing || ScriptCallHost::GetCurrentSceneMapAI() == MapAi::personalBoss;
  constexpr std::string_view tag = "CheckRedPointByFunctionId";
  timer::cancelDelay(tag);
  timer::delay(isBusy ? 1 : 0, refreshRedPoints, tag);
}

const OwnsBags all{{.bags = {}, .put = put, .drop = drop, .after = refreshSoon}};

// Replies

void GS2U_item_bag_sell_netcallback(const msg::GS2U_item_bag_sell& reply) {
  refused(reply.m_error);
  constexpr int64_t boundGold = 0, coins = 1;
  std::map<int64_t, int64_t> got;
  for (auto [type, amount] : reply.m_money) got[type] = amount;
  const int64_t paid = got[coins], bound = got[boundGold];
  if (paid || bound || (!reply.m_error && !reply.m_money.empty()))
    ScriptCallHost::ShowFloatText(
        paid && bound ? ScriptCallHost::phrase("ItemSellText001", paid, bound)
        : paid        ? ScriptCallHost::phrase("ItemSellText003", paid)
                      : ScriptCallHost::phrase("ItemSellText004", bound));
  if (!reply.m_error) onmsg("SellItem_Success");
  onmsg(PushItemManager::showFirst);
}

}  // namespace

const Handlers replies{GS2U_item_bag_sell_netcallback};

bool isPutAway(int64_t id) {
  const int64_t bag = bagOf(id);
  return bag == BagType::BagStore || bag == BagType::Collection || isWarehouse(bag);
}

bool isNew(int64_t id) { return state->isNew.contains(id); }
void markSeen(int64_t id) { state->isNew.erase(id); }
void markAllSeen() {
  std::erase_if(state->isNew, [](int64_t id) { return !EquipManager::isEquip(id); });
}

void splitStack(int64_t id, int64_t amount) {
  auto item = findStack(id);
  if (!item || amount <= 0 || amount >= item->m_amount) return;
  if (send(msg::U2GS_item_bag_split{.m_bag_type = bagOf(id), .m_id = id, .m_amount = amount}))
    state->split = {item->m_cfg_id, timer::time()};
}
void mergeStacks(int64_t bag) { send(msg::U2GS_item_bag_merge{.m_bag_type = bag}); }
void moveToBag(int64_t id, int64_t targetBag) {
  const msg::U2GS_item_bag_transfer move{
      .m_bag_type = bagOf(id), .m_ids = {id}, .m_target_bag_type = targetBag};
  if (findStack(id) && !isUnderWay(move)) send(move);
}

}  // namespace ItemBags
}  // namespace layer
