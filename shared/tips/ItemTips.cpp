/*
 * Shows an item's tips, with its texts, the owned count and buttons, on two screens that share one
 * class. Show() keeps a copy of what it is given and notes the bag in which the stack lies; the
 * controls read from that copy when they draw. When items change, the panel redraws, or closes if
 * the stack has left its bag.
 */
#include "core/helper.h"
#include "host/Items.h"
#include "host/Texts.h"
#include "schema/Host.h"
#include "screens/PanelScript.h"
#include "shared/bag/ItemBagBaseClass/ItemBagBaseClass.h"
#include "shared/bag/ItemBagBaseClass/use.h"
#include "shared/cells/GetIconSprite/Names.h"
#include "shared/cells/GetIconSprite/Painter.h"
#include "shared/items/ItemWayManager.h"
#include "shared/items/UseItemJump.h"
#include "shared/screens/TipsButton.h"
#include "shared/tips/Tips.h"

namespace layer {
namespace {

// The store is searched separately, stack by stack, because an item may fill several stacks there;
// each one's amount is added to the count from the bags.
int64_t owned(int64_t itemId) {  // where such things lie, and in the store
  int64_t count = ItemBagBaseClass::countInAllBags(itemId, ItemBagBaseClass::looseBag(itemId));
  for (const BagItemRecord& stack : ItemBagBaseClass::itemsIn(BagType::BagStore))
    if (stack.m_cfg_id == itemId) count = math::sum(count, stack.m_amount);
  return count;
}

class Panel : public PanelScript {
  Controls controls() override {
    return {
        {"Background", press(&Panel::Close)},
        {"Tip/Icon", Trait{.draw = [this](Node node) { GetIconSprite::paintCell(node, item()); }}},
        {"Tip/Name", says([this] { return GetIconSprite::nameOf(item()); })},
        {"Tip/Type", says([this] { return GetIconSprite::typeNameOf(item().m_itemId); })},
        {"Tip/Part", says([this] { return GetIconSprite::partName(item().m_itemId); })},
        {"Tip/Desc", says([this] { return ScriptCallHost::GetItemSDesc(item().m_itemId); })},
        {"Tip/Owned",
         says([this] { return ScriptCallHost::phrase("ItemTips_Owned", owned(item().m_itemId)); })},
        {"Tip/Btn_Use", label("AutoString_Text3"), press(&Panel::useItem), showsWhile(&Panel::isUsable)},
        {"Tip/Btn_Get", label("ItemTips_Get"), press(&Panel::showWays), showsWhile(&Panel::hasWays)},
        {"Tip/Buttons",
         Trait{
             .draw = [this](Node node) { showTipsButtons(node, tips_.buttons, whileHere(&Panel::Close)); }}},
    };
  }

  // With a negative bag_ there is no place to compare with, so the panel just redraws. Otherwise
  // the bag is looked up again: a stack that was in bag 1 and is now in bag 2 closes the tips.
  void awake() override {
    on(ItemBagBaseClass::itemsChanged, [this] {
      if (bag_ < 0 || ItemBagBaseClass::bagOf(item().m_id) == bag_) redraw();
      else Close();
    });
  }

  const ItemCellData& item() const { return tips_.item; }
  const ItemRow& row() const { return ItemData.Get(item().m_itemId).orEmpty(); }

  bool leads() const { return UseItemJump::leads(item().m_itemId); }
  // A cell with m_noWay offers neither this button nor the one for sources. Otherwise the item
  // needs a use of its own or somewhere to lead, and its stack must still be found and not be put
  // away.
  bool isUsable() const {
    return !item().m_noWay && (row().UseType != 0 || leads()) && ItemBagBaseClass::findStack(item().m_id) &&
           !ItemBagBaseClass::isPutAway(item().m_id);
  }
  void useItem() {  // the stack as it is by now
    const WayBack way = tips_.way;
    int64_t id = item().m_id;
    Close();
    if (leads()) return UseItemJump::jumpFor(item().m_itemId, way, true);
    ItemBagBaseClass::useItem(*ItemBagBaseClass::findStack(id), way.leave, way.back);
  }

  // The big tips offer the ways even if the item's GetWay is empty.
  bool hasWays() const { return !item().m_noWay && (isBig_ || !row().GetWay.empty()); }
  void showWays() {
    // Both values are copied first, so that nothing is read from tips_ after Close().
    const WayBack way = tips_.way;
    int64_t id = item().m_itemId;
    Close();
    ItemWayManager::show(id, way);
  }

  Tips::Shown tips_;
  int64_t bag_ = -1;  // where the stack lies; what can be done with it ends when it leaves that
  const bool isBig_;

 public:
  explicit Panel(bool isBig = false) : isBig_(isBig) {}
  // The count is cleared in the panel's own copy only, so the caller's cell keeps its number. The
  // bag is noted anew for each item shown.
  void Show(const Tips::Shown& tips) {
    tips_ = tips;
    bag_ = ItemBagBaseClass::bagOf(tips.item.m_id);
    tips_.item.m_itemNum = 0;  // the tips count what the player has
    tips_.item.countText.clear();
  }
};
struct BigPanel final : Panel {
  BigPanel() : Panel(true) {}
};

// Ties each screen to its class; the two differ only in isBig_.
const PanelClass tips[] = {
    PanelClass::of<Panel>(Tips::ItemTips), PanelClass::of<BigPanel>(Tips::BigItemTips)};

}  // namespace
}  // namespace layer
