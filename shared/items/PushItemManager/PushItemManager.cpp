/*
 * Keeps a queue of things to offer to the player, ordered by PushType, and announces when the
 * first should be shown. Items arrive through offerSoon, which only caches them, or from a look
 * through the bags; offerItem finds their kind, and offer() queues them or lets them replace a
 * rival. firstPush() discards what is no longer due and returns the head without removing it,
 * which finishPush() does. After clearAll() the next lookThroughBags() scans everything again;
 * otherwise it looks only at remembered stacks.
 */
#include "shared/items/PushItemManager/PushItemManager.h"

#include "config/ItemType.h"
#include "core/Module.h"
#include "core/eventHub.h"
#include "core/timer.h"
#include "host/BattleManager.h"
#include "host/GameSceneManager.h"
#include "host/Setup.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/careers/CareerStageManager/CareerStageManager.h"
#include "shared/equipment/EquipManager/EquipManager.h"
#include "shared/guides/GuideManager.h"
#include "shared/items/ItemWayManager.h"
#include "shared/items/PushItemManager/OwnPushedKinds.h"
#include "shared/items/UseItemJump.h"
#include "shared/menu/MainMenuManager.h"
#include "shared/notices/say.h"
#include "shared/player/ServerValueManager.h"

namespace layer {

using eventHub::onmsg;

namespace PushItemManager {
namespace {

constexpr int64_t functionOfOfflineTime = 159;

struct State {
  List<Push> queue;
  List<BagItemRecord> cache;  // from offerSoon: not looked at yet
  List<int64_t> nextMap;      // ids of the stacks that offerRemembered looks at
  std::set<int64_t> hidden;   // ids of the items that stopOffering has named
  // Stops showFirstPush unless it is forced; the queue goes on filling.
  bool isHeldBack = false;
  // True until lookThroughBags has made its full scan, and again after clearAll.
  bool needsScan = true;
  // Set by the first bag list that isn't an answer to the market. clearAll leaves it as it is.
  bool knowsBags = false;
  bool isCovered = false;
};
AccountState<State> state;

bool isQueued(PushType type) {
  return std::ranges::find(state->queue, type, &Push::type) != state->queue.end();
}

void showSoon() {  // in the next frame, and only once for items that arrive together
  constexpr std::string_view tag = "PushItemManager_ShowFirstPush";
  timer::cancelDelay(tag);
  timer::delay(0, [] { showFirstPush(); }, tag);
}

// Empties the cache first: looking at an item may add to it, or ask for the first push.
void offerCached() {
  for (const BagItemRecord& item : std::exchange(state->cache, {})) offerItem(item, false);
}

std::optional<int64_t> setupNumber(std::string_view key) {
  const auto& rows = ScriptCallHost::GetGlobalSetupTextParam2(key);
  if (rows.empty() || rows[0].empty()) return {};
  return rows[0][0];
}

// Kinds with a `place` keep one push for each place, and the newcomer has to compete with the one
// already queued. Kinds without it are simply appended.
void offer(const PushedKind& pushed, const BagItemRecord& item) {
  const auto& kind = pushed.definition;
  if (!pushed.isOpen()) return;
  Push* rival = nullptr;
  if (kind.place)
    for (Push& queued : state->queue)
      if (queued.type == kind.type && kind.place(queued.item) == kind.place(item)) rival = &queued;
  const bool isBetter = !rival || (kind.score && kind.score(item) > kind.score(rival->item));
  // With a queued score of 100, a newcomer of 120 takes over the entry, while one of 80 or 100
  // does so only if the queued item has stopped being useful. Either way the newcomer must be
  // useful itself. Without a rival isBetter is true, which keeps the null pointer from being read.
  if ((!isBetter && kind.isUseful(rival->item)) || !kind.isUseful(item)) return;
  if (rival) rival->item = item;
  else addPush(kind.type, item);
  if (kind.type == PushType::DragonArtifact) onmsg(showFirst);
}

bool isBagNearlyFull() {
  auto least = setupNumber("BagOverPush");
  // Without the setup there is no reminder. A limit of 5 counts 5 free cells as nearly full, but
  // not 6.
  return least && *least >= ItemBags::freeCells(BagType::BagNormal);
}

// Time can pass between queueing and showing, so the condition that led to the push is tested
// again. Types not named here need a registered kind, since the result of PushedKind::of is used
// without a check.
bool isStillDue(const Push& push) {
  switch (push.type) {
    case PushType::OfflineTime: return isOfflineTimeShort();
    case PushType::FullBag: return isBagNearlyFull();
    case PushType::MissedRewards: return true;
    default: {
      const auto& kind = PushedKind::of(push.type)->definition;
      return kind.guardianToOffer ? kind.guardianToOffer(push.item.m_cfg_id, push.reason) != 0
                                  : kind.isUseful(push.item);
    }
  }
}

}  // namespace

void rememberForNextMap(int64_t uid) {
  if (!contains(state->nextMap, uid)) state->nextMap.push_back(uid);
}

// What is offered

void offerSoon(const BagItemRecord& item) {
  // A stack is cached once, and its first record stays. If the stack that comes again is at the
  // front, showFirst is sent right away as well.
  auto known = std::ranges::find(state->cache, item.m_id, &BagItemRecord::m_id);
  if (known == state->cache.end()) state->cache.push_back(item);
  else if (known == state->cache.begin()) onmsg(showFirst);
  showSoon();
}

void addPush(PushType type, const BagItemRecord& item) {
  state->queue.push_back({type, item});
  showSoon();
}

void offerItem(const BagItemRecord& item, bool isUpdate) {
  if (state->hidden.contains(item.m_cfg_id)) return;
  // Comes before the early returns below, because items that are never offered take up cells too.
  remindOfFullBag();
  auto row = ItemData.Get(item.m_cfg_id);
  if (!row) return;
  const PushedKind* kind = PushedKind::of(*row);
  if (!kind) return;
  // Guardians go by the item's id and not by the stack. For an update of a usable item, sending
  // showFirst is enough and nothing is queued.
  if (kind->definition.guardianToOffer) offerGuardian(item.m_cfg_id, canBeActivated);
  else if (isUpdate && kind->definition.type == PushType::Item) onmsg(showFirst);
  else offer(*kind, item);
}
void offerOlderPiece(int64_t uid) {
  if (auto item = ItemBags::findStack(uid)) offerSoon(*item);
}

void offerGuardian(int64_t id, int64_t reason) {
  const Push push{
      PushType::Guard,
      {.m_cfg_id = id},
      PushedKind::of(PushType::Guard)->definition.guardianToOffer(id, reason),
      reason};
  // A guardian of 0 means that there is none to offer. An equal push that is already waiting isn't
  // added twice.
  if (!push.guardian || contains(state->queue, push)) return;
  state->queue.push_back(push);
  showSoon();
}
void offerTitle(int64_t titleId) { offer(*PushedKind::of(PushType::Title), {.m_cfg_id = titleId}); }

void remindOfFullBag() {
  if (!GuideManager::isLocked(EquipFunction::smelting) && !isQueued(PushType::FullBag) && isBagNearlyFull())
    addPush(PushType::FullBag);
}
bool isOfflineTimeShort() {
  auto hours = setupNumber("OfftimePush");
  // Compares whole hours: with a setup of 2, 7199 seconds left are too few and 7200 are enough.
  // Without the setup the time never counts as short.
  return hours && ServerValueManager::info().offlineSecondsLeft / 3600 < *hours;
}
void remindOfOfflineTime() {
  if (!GuideManager::isLocked(functionOfOfflineTime) && isOfflineTimeShort() &&
      !isQueued(PushType::OfflineTime))
    addPush(PushType::OfflineTime);
}

static void scanBags() {
  for (const auto& [bag, items] : ItemBags::countedBags())
    if (bag != BagType::BagStore)
      for (const BagItemRecord& item : *items) offerItem(item, false);
  remindOfFullBag();
  remindOfOfflineTime();
}
void lookThroughBags() {
  Open();
  // The exchange clears the flag before the scan, so later calls go straight to the remembered
  // stacks.
  if (std::exchange(state->needsScan, false)) scanBags();
  else offerRemembered();
}
// After a login the content of the bags may arrive only once the player is on a map. lookThroughBags has
// found nothing then, so the bags are looked through here.
static void GS2U_item_bag_list(const msg::GS2U_item_bag_list&) {
  if (asked<msg::U2GS_RequesBagItemList>()) return;  // an answer to the market
  // Scans only for the first list, and only if lookThroughBags has already spent its scan. If
  // needsScan is still set, that scan is yet to come and will find the items itself. The delay
  // puts the scan off until this message has been handled.
  if (!std::exchange(state->knowsBags, true) && !state->needsScan) timer::delay(0, scanBags);
}
static const Handlers handlers{GS2U_item_bag_list};
void offerRemembered() {
  // The list is emptied first, because offerItem may remember the same stack again for the next
  // time. Stacks that have left the normal bag are dropped, and the check on the bag also precedes
  // the use of findStack's result.
  for (int64_t uid : std::exchange(state->nextMap, {}))
    if (ItemBags::bagOf(uid) == BagType::BagNormal) offerItem(*ItemBags::findStack(uid), false);
}

void stopOffering(int64_t itemId) { state->hidden.insert(itemId); }
void offerAgain(int64_t itemId, int64_t quality) {
  state->hidden.erase(itemId);
  Open();
  const bool isEquipment = ItemData.Get(itemId).orEmpty().ItemType == ItemType::equipment;
  for (const auto& [bag, items] : ItemBags::countedBags())
    for (const BagItemRecord& item : *items)
      if (item.m_cfg_id == itemId && (!isEquipment || EquipManager::qualityOf(item.m_id) == quality))
        offerItem(item, false);
}
void allowAll() { state->hidden.clear(); }

// What is shown

bool mapAllowsPushes() {
  // Either of these two overrides the map's own rules, including the exception for the map below.
  if (GameSceneManager::IsDemonSquareGuid() || BattleManager::ForcePushItem()) return true;
  constexpr int64_t dateOfCouples = 20;
  return ScriptCallHost::GetCurrentSceneMapAI() != dateOfCouples &&
         MainMenuManager::mapRules().orEmpty().AreaShow14 == 1;
}
void applyMapRules() {
  if (!mapAllowsPushes()) hidePush();
}
void Open() {
  if (mapAllowsPushes()) PushItemPanel.Open();
}
void hidePush() { PushItemPanel.Hide(); }
void setPushVisible(bool shows) {
  // Only records the flag and sends showFirst; the panel isn't hidden or opened here.
  state->isCovered = !shows;
  onmsg(showFirst);
}
bool isCovered() { return state->isCovered; }
void holdBack(bool holds) { state->isHeldBack = holds; }

std::optional<Push> firstPush() {
  offerCached();
  // The sort is stable, so pushes of the same type keep the order in which they were queued.
  std::ranges::stable_sort(state->queue, {}, &Push::type);
  while (!state->queue.empty()) {
    // Returns a copy, so the caller's push stays valid when the queue changes.
    if (Push first = state->queue[0]; isStillDue(first)) return first;
    dropFirst();
  }
  return {};
}
void dropFirst() {
  if (!state->queue.empty()) state->queue.erase(state->queue.begin());
}
void finishPush(const Push& push) {
  // The day is marked even if the push no longer heads the queue, since the stack has been offered
  // all the same.
  if (push.type == PushType::Item && isDaily(ItemData.Get(push.item.m_cfg_id).orEmpty()))
    ServerValueManager::markToday(dayMark(push.item.m_id));
  // The queue may have been sorted or refilled since this push was shown. Only if it is still the
  // head is it removed, so another push isn't lost in its place.
  if (state->queue.empty() || state->queue[0] != push) return;
  dropFirst();
  onmsg(showFirst);
}
void showFirstPush(bool force) {
  // `force` overrides holdBack, but not the rules of the map.
  if (!mapAllowsPushes() || (!force && state->isHeldBack)) return;
  offerCached();
  if (state->queue.empty()) return;
  if (!PushItemPanel.isOpen()) Open();
  onmsg(showFirst);
}
// What stopOffering has hidden stays hidden, as only offerAgain and allowAll lift that.
void clearAll() {
  state->queue.clear();
  state->needsScan = true;
}

// Uses a card that adds offline time, or shows where to get one.
static void addOfflineTime() {
  constexpr int64_t cards = 39;  // their DetailedType
  // The first card that hasn't run out is used. Failing that, the first card in ItemData that has
  // a way to get it is shown, and a message appears if there is none.
  for (const BagItemRecord& card : ItemBags::offlineTimeCards())
    if (!ItemBags::hasRunOut(card)) return ItemBags::useItem(card);
  for (const ItemRow& item : ItemData.rows())
    if (item.ItemType == ItemType::usable && item.DetailedType == cards && !item.GetWay.empty())
      return ItemWayManager::show(item.ID);
  say("PushItemPanel_NoCards");
}

void use(const Push& push) {
  const PushedKind* kind = PushedKind::of(push.type);
  // The kind's own action goes first, so the cases below serve only types without one.
  if (kind && kind->definition.use) return kind->definition.use(push);
  switch (push.type) {
    case PushType::OfflineTime: return addOfflineTime();
    case PushType::FullBag: return EquipManager::openSmelting();
    case PushType::MissedRewards: return;
    default:  // all others do what the item's own button does
      if (UseItemJump::leadsSomewhere(push.item.m_cfg_id)) UseItemJump::jumpFor(push.item.m_cfg_id, {}, true);
      else if (auto item = ItemBags::findStack(push.item.m_id)) ItemBags::useItem(*item);
  }
}

namespace byName {

void ChangePushUIState(int64_t newState) {
  constexpr int64_t heldBack = 1;
  // 1 holds the pushes back, and any other number releases them.
  holdBack(newState == heldBack);
}
void CheckTitlePush(const List<int64_t>& title) { offerTitle(title[0]); }  // a list of one

}  // namespace byName
}  // namespace PushItemManager

MODULE(
    "manager/PushItemManager", PushItemManager, knownAs("CheckItemInBag", lookThroughBags),
    knownAs("CheckMapAI", applyMapRules), Open, hidePush, clearAll, knownAs("AddGuardPush", offerGuardian),
    byName::ChangePushUIState, byName::CheckTitlePush, showFirstPush,
    knownAs("HidePushWithConfigID", stopOffering), knownAs("ShowPushWithConfigID", offerAgain),
    knownAs("ClearHidePushData", allowAll))

}  // namespace layer
