/*
 * Asks before an item is used that would give something the player already owns, and returns false
 * when there is nothing to ask, so that the caller can go on.
 */
#include "host/Items.h"
#include "host/Texts.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/gains/GainsManager.h"
#include "shared/gains/GotItems.h"
#include "shared/growth/Growable.h"
#include "shared/notices/CommonNotice.h"

namespace layer {

using ScriptCallHost::phrase;

namespace CommonNotice {

bool askIfOwned(int64_t id, int64_t itemId, const WayBack& way) {
  auto again = Growable::ofGiver(ScriptCallHost::GetItemUseType(itemId)).insteadOfSecond(itemId);
  if (!again) return false;
  ConfirmQuestion question{
      .title = phrase("提示"),
      .content = std::move(again->asks),
      .items = again->gives,
      .buttons = {{phrase("取消")}, {phrase("确定"), [id, way] {
                                       // Announced before the item is used, so that the way back
                                       // is known when the duplicate arrives.
                                       GainsManager::expectDuplicate(way);
                                       ItemBags::useStack(id, 1);
                                     }}}};
  // Without a question of its own, the usual one names the first item offered and its count; an
  // empty offer asks nothing.
  if (question.content.empty()) {
    if (again->gives.empty()) return false;
    question.content = phrase("由于你已经激活{0}，使用该物品将获得以下道具", ItemDisplay::itemName(itemId));
    question.items = again->gives[0].m_itemId;
    question.itemCount = str(again->gives[0].m_itemNum);
  }
  confirm(std::move(question));
  return true;
}

}  // namespace CommonNotice
}  // namespace layer
