/*
 * Raises the events of FedBy declarations whose items were touched, but only after the bags have
 * been quiet for half a second. The hooks put and drop lead to itemChanged, which gathers the
 * declarations in state->waiting; after, called last for a bag, sets the timer; ask empties the
 * set and emits.
 */
#include "config/ItemCodes.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/handler.h"
#include "core/timer.h"
#include "host/Items.h"
#include "shared/bag/FedBy.h"
#include "shared/bag/ItemBagBaseClass/ItemBagBaseClass.h"
#include "shared/careers/UpCareerManager/UpCareerManager.h"
#include "shared/guides/GuideManager.h"

namespace layer {

// Red dots of what grows hang on what the player has to feed it. Once the bags have come to rest, those that
// a change may concern are asked again.
namespace ItemBagChangeRedPointRefreshManager {
namespace {

struct State {
  std::set<const FedBy*> waiting;
};
AccountState<State> state;

void itemChanged(int64_t itemId) {
  UpCareerManager::hearItemChange(itemId);
  int64_t type = ScriptCallHost::GetItemType(itemId),
          detailedType = ScriptCallHost::GetItemDetailedType(itemId);
  for (const FedBy* one : FedBy::all())
    if (type == ItemType::usable ? contains(one->told.materials, detailedType)
                                 : contains(one->told.itemTypes, type))
      state->waiting.insert(one);
}

void ask() {
  const auto waiting = std::exchange(state->waiting, {});
  for (const FedBy* one : FedBy::all())
    if (waiting.contains(one) && (!one->told.functionId || !GuideManager::isLocked(one->told.functionId)))
      for (const FedBy::Event& event : one->told.events) iochandler::emit(event.name, event.argument);
}

void put(int64_t, const BagItemRecord& item, BagOwner::Cause cause) {
  // What the server lists as a whole bag isn't news here; only added and changed stacks are.
  if (cause != BagOwner::listed) itemChanged(item.m_cfg_id);
}
void drop(int64_t, const List<int64_t>& ids) {
  // Without an item on record for the id, as when a stack has just moved to another bag, nothing
  // is noted.
  for (int64_t id : ids)
    if (int64_t itemId = ItemBagBaseClass::itemOfGone(id)) itemChanged(itemId);
}
void after(int64_t, bool) {
  if (state->waiting.empty()) return;
  constexpr std::string_view tag = "RefreshRedPointDataByBagChange";
  // A further change while something waits starts the half second anew: changes at 0 and 0.3
  // seconds lead to one call at 0.8.
  timer::cancelDelay(tag);
  timer::delay(0.5, ask, tag);
}
const OwnsBags bags{{.bags = {}, .put = put, .drop = drop, .after = after}};

}  // namespace
}  // namespace ItemBagChangeRedPointRefreshManager

MODULE("manager/ItemBagChangeRedPointRefreshManager", ItemBagChangeRedPointRefreshManager)

}  // namespace layer
