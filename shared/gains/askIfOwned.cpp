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
  auto again = Growable::ofGiver(ScriptCallHost::GetItemUseType(itemId)).again(itemId);
  if (!again) return false;
  ConfirmQuestion question{
      .m_title = phrase("提示"),
      .m_content = std::move(again->asks),
      .m_items = again->gives,
      .m_btns = {{phrase("取消")}, {phrase("确定"), [id, way] {
                                      GainsManager::expectDuplicate(way);
                                      ItemBags::useStack(id, 1);
                                    }}}};
  if (question.m_content.empty()) {
    if (again->gives.empty()) return false;
    question.m_content = phrase("由于你已经激活{0}，使用该物品将获得以下道具", ItemDisplay::itemName(itemId));
    question.m_items = again->gives[0].m_itemId;
    question.m_itemCount = str(again->gives[0].m_itemNum);
  }
  confirm(std::move(question));
  return true;
}

}  // namespace CommonNotice
}  // namespace layer
