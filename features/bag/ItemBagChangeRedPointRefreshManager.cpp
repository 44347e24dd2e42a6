/*
 * Turns changes in the bags into requests to check red dots again. put() and drop() pass each
 * changed item to itemChanged(), which marks the rows of the table that depend on it. When a batch
 * is through, after() starts a short delay, and ask() then sends the events of the marked rows.
 * Many changes in quick succession thus lead to one round of events.
 */
#include "config/ItemCodes.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/handler.h"
#include "core/timer.h"
#include "features/bag/ItemBagBaseClass.h"
#include "features/careers/UpCareerManager.h"
#include "features/guides/GuideManager.h"
#include "host/Items.h"

// Red dots of what grows hang on what the player has to feed it. Once the bags have come to rest, those that
// a change may concern are asked again.
namespace ItemBagChangeRedPointRefreshManager {
namespace {

struct Event {
  std::string_view name;
  Value argument = {};
};
// Ties what the player can grow to the items that feed it and to the events that have its dots
// checked.
struct Growing {
  int64_t functionId;       // nobody asks while it is locked; 0: never
  List<int64_t> materials;  // usable items, by their detailed types
  List<int64_t> itemTypes;  // others
  List<Event> events;
};

// clang-format off
const Growing growing[] = {
    {48,  {68, 69, 70, 71, 99, 100, 191, 213},
          {ItemType::pet, ItemType::petFragment, ItemType::petEquipment}, {{"CheckPetRedPoint"}}},
    {103, {60, 61, 62, 63, 66, 67, 107, 108, 191, 211, 212},
          {ItemType::wing, ItemType::wingFragment, ItemType::wingEquipment}, {{"CheckWingRedPoint"}}},
    {82,  {53, 54, 55, 56, 59, 103, 104, 191, 210, 212},
          {ItemType::mount, ItemType::mountFragment, ItemType::mountEquipment}, {{"CheckMountRedPoint"}}},
    {273, {142, 143, 146}, {}, {{"SetAttriRedPoint"}, {"SoulImplementPlayerBaseRedPoint"}}},
    {308, {173, 174, 175}, {}, {{"SetAttriRedPoint"}, {"ShieldPlayerBaseRedPoint"}}},
    {0,   {78, 79, 80, 191}, {ItemType::holyFragment}, {{"HolyCheckRedPoint"}}},
    {0,   {165, 166, 167, 168, 169, 171}, {ItemType::godWeapon}, {{"CheckGodWeaponRedPoint"}}},
    {0,   {216, 223}, {}, {{"RefreshHolyVeinsBtnRedPoint"}}},
    {0,   {230}, {ItemType::equipment}, {{"TujianRedPoint"}, {"EquipCollectionPanel_RefreshRedPoint"}}},
    {0,   {234, 235}, {}, {{"CheckHolyAreaRedPoint", 562}}},
    {0,   {239, 240}, {ItemType::relicSigil}, {{"CheckHolyAreaRedPoint", 569}}},
};
// clang-format on

struct State {
  std::set<const Growing*> waiting;
};
// The set holds pointers into the table above, so a row waits only once however many of its items
// change, and the events go out in the order of the table.
AccountState<State> state;

// Usable items are matched by detailed type, others by type. A usable item of detailed type 191,
// for example, marks four rows.
void itemChanged(int64_t itemId) {
  UpCareerManager::CheckUpCareerItemChange(itemId);
  int64_t type = ScriptCallHost::GetItemType(itemId),
          detailedType = ScriptCallHost::GetItemDetailedType(itemId);
  for (const Growing& one : growing)
    if (type == ItemType::usable ? contains(one.materials, detailedType) : contains(one.itemTypes, type))
      state->waiting.insert(&one);
}

void ask() {
  // The set is emptied before the events go out, so changes that their handlers cause wait for the
  // next round and don't disturb this loop. Rows that are still locked are dropped, not kept for
  // later.
  for (const Growing* one : std::exchange(state->waiting, {}))
    if (!one->functionId || !GuideManager::IsLock(one->functionId))
      for (const Event& event : one->events) iochandler::onmsg(event.name, event.argument);
}

void put(int64_t, const BagItemRecord& item, BagOwner::Cause cause) {
  // Items that are merely listed are no change and would set off needless checks.
  if (cause != BagOwner::listed) itemChanged(item.m_cfg_id);
}
void drop(int64_t, const List<int64_t>& ids) {
  // Only the ids of the stacks arrive here, so the kind of item has to come from the delete cache.
  // Ids that the cache doesn't know are skipped.
  for (int64_t id : ids)
    if (int64_t itemId = ItemBagBaseClass::GetDeleteCache(id)) itemChanged(itemId);
}
void after(int64_t, bool) {
  if (state->waiting.empty()) return;
  constexpr std::string_view tag = "RefreshRedPointDataByBagChange";
  // Each further change starts the half second anew, so ask() runs only after the last of them.
  timer::CancelDelay(tag);
  timer::Delay(0.5, ask, tag);
}
const OwnsBags bags{{.bags = {}, .put = put, .drop = drop, .after = after}};

}  // namespace
}  // namespace ItemBagChangeRedPointRefreshManager

MODULE("manager/ItemBagChangeRedPointRefreshManager", ItemBagChangeRedPointRefreshManager)
