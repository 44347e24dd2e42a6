/*
 * Notes which FedBy declarations are touched by items that come, change or go, and raises their
 * events half a second after the last bag change. The BagOwner hooks drive it: put and drop pass
 * items to itemChanged, which fills state->waiting; refreshSoon then starts the timer, and
 * refreshWaiting empties the set.
 */
#include "config/ItemType.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/eventHub.h"
#include "core/timer.h"
#include "host/Items.h"
#include "shared/bag/FedBy.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/careers/CareerStageManager/CareerStageManager.h"
#include "shared/guides/GuideManager.h"

namespace layer {

// Raises the events of FedBy: whether something can grow, and so has a red dot, depends on
// the items that the player has.
namespace FoodRedDots {
namespace {

struct State {
  std::set<const FedBy*> waiting;
};
AccountState<State> state;

void itemChanged(int64_t itemId) {
  CareerStageManager::hearItemChange(itemId);
  int64_t type = ScriptCallHost::GetItemType(itemId),
          detailedType = ScriptCallHost::GetItemDetailedType(itemId);
  // A usable item is matched by its detailed type, any other by its type. One item can concern
  // several declarations, and the set holds each of them once.
  for (const FedBy* food : FedBy::all())
    if (type == ItemType::usable ? contains(food->definition.materials, detailedType)
                                 : contains(food->definition.itemTypes, type))
      state->waiting.insert(food);
}

void refreshWaiting() {
  // Taken out before any event is raised, so that a change heard during the events lands in a
  // fresh set. Declarations whose function is locked are dropped with it, not kept for later.
  const auto waiting = std::exchange(state->waiting, {});
  for (const FedBy* food : FedBy::all())
    if (waiting.contains(food) &&
        (!food->definition.functionId || !GuideManager::isLocked(food->definition.functionId)))
      for (const FedBy::Event& event : food->definition.events) eventHub::emit(event.name, event.argument);
}

void put(int64_t, const BagItemRecord& item, BagOwner::Cause cause) {
  if (cause != BagOwner::listed) itemChanged(item.m_cfg_id);
}
void drop(int64_t, const List<int64_t>& ids) {
  for (int64_t id : ids)
    if (int64_t itemId = ItemBags::itemOfGone(id)) itemChanged(itemId);
}
void refreshSoon(int64_t, bool) {
  if (state->waiting.empty()) return;
  constexpr std::string_view tag = "RefreshRedPointDataByBagChange";
  timer::cancelDelay(tag);
  timer::delay(0.5, refreshWaiting, tag);
}
const OwnsBags bags{{.bags = {}, .put = put, .drop = drop, .after = refreshSoon}};

}  // namespace
}  // namespace FoodRedDots

namespace ItemBagChangeRedPointRefreshManager = FoodRedDots;  // its name outside the layer
MODULE("manager/ItemBagChangeRedPointRefreshManager", ItemBagChangeRedPointRefreshManager)

}  // namespace layer
