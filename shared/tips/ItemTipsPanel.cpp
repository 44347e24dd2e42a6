/*
 * Shows what an item is, how many the player owns and what can be done with it, working on
 * ItemBags and ItemDisplay. One class serves the normal and the big screen. Show() stores the
 * content and the stack's bag, the controls draw from these, and a change of items leads to a
 * redraw or, once the stack lies elsewhere, to closing.
 */
#include "core/textAndNumbers.h"
#include "host/Items.h"
#include "host/Texts.h"
#include "schema/Host.h"
#include "screens/PanelScript.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/bag/ItemBags/use.h"
#include "shared/cells/ItemDisplay/Names.h"
#include "shared/cells/ItemDisplay/Painter.h"
#include "shared/items/ItemWayManager.h"
#include "shared/items/UseItemJump.h"
#include "shared/screens/TipsButton.h"
#include "shared/tips/Tips.h"

namespace layer {
namespace {

// looseBag() picks the bag to count in for this item. Stacks in the store come on top: 5 in the
// bag and stacks of 3 and 2 in the store make 10.
int64_t ownedCount(int64_t itemId) {  // in the bag for such items, and in the store
  int64_t count = ItemBags::countInOwnBag(itemId, ItemBags::looseBag(itemId));
  for (const BagItemRecord& stack : ItemBags::itemsIn(BagType::BagStore))
    if (stack.m_cfg_id == itemId) count = math::sum(count, stack.m_amount);
  return count;
}

class Panel : public PanelScript {
  Controls controls() override {
    return {
        {"Background", press(&Panel::Close)},
        {"Tip/Icon", Trait{.draw = [this](Node node) { ItemDisplay::paintCell(node, item()); }}},
        {"Tip/Name", says([this] { return ItemDisplay::nameOf(item()); })},
        {"Tip/Type", says([this] { return ItemDisplay::typeNameOf(item().m_itemId); })},
        {"Tip/Part", says([this] { return ItemDisplay::partName(item().m_itemId); })},
        {"Tip/Desc", says([this] { return ScriptCallHost::GetItemSDesc(item().m_itemId); })},
        {"Tip/Owned",
         says([this] { return ScriptCallHost::phrase("ItemTips_Owned", ownedCount(item().m_itemId)); })},
        {"Tip/Btn_Use", label("AutoString_Text3"), press(&Panel::useItem), showsWhile(&Panel::isUsable)},
        {"Tip/Btn_Get", label("ItemTips_Get"), press(&Panel::showWays), showsWhile(&Panel::hasWays)},
        {"Tip/Buttons",
         Trait{
             .draw = [this](Node node) { showTipsButtons(node, tips_.buttons, whileHere(&Panel::Close)); }}},
    };
  }

  // The stack is followed by its m_id, not by the kind of item, so another stack of the same item
  // doesn't keep the tips open. If bag_ is negative, the tips were opened without a bag to watch,
  // and a change only refreshes them, the owned count included.
  void awake() override {
    on(ItemBags::itemsChanged, [this] {
      if (bag_ < 0 || ItemBags::bagOf(item().m_id) == bag_) redraw();
      else Close();
    });
  }

  const ItemCellData& item() const { return tips_.item; }
  const ItemRow& row() const { return ItemData.Get(item().m_itemId).orEmpty(); }

  bool leadsToScreen() const { return UseItemJump::leadsSomewhere(item().m_itemId); }
  // All of this is asked again at each redraw, so the button goes away once the stack is put away,
  // even if the panel stays open.
  bool isUsable() const {
    return !item().m_noWay && (row().UseType != 0 || leadsToScreen()) && ItemBags::findStack(item().m_id) &&
           !ItemBags::isPutAway(item().m_id);
  }
  void useItem() {  // the stack as it is by now
    const WayBack way = tips_.way;
    int64_t id = item().m_id;
    Close();
    if (leadsToScreen()) return UseItemJump::jumpFor(item().m_itemId, way, true);
    ItemBags::useItem(*ItemBags::findStack(id), way.leave, way.back);
  }

  // m_noWay overrules the rest, on the big screen too. Without it, the normal screen needs at
  // least one entry in GetWay, while the big one shows the button regardless.
  bool hasWays() const { return !item().m_noWay && (isBig_ || !row().GetWay.empty()); }
  void showWays() {
    // What the next screen needs is taken out of tips_ before the panel closes.
    const WayBack way = tips_.way;
    int64_t id = item().m_itemId;
    Close();
    ItemWayManager::show(id, way);
  }

  Tips::TipsContent tips_;
  int64_t bag_ = -1;  // in which the stack lies; the buttons no longer fit once it has left that
  const bool isBig_;

 public:
  explicit Panel(bool isBig = false) : isBig_(isBig) {}
  // tips_ has to be assigned before the count is cleared, or the assignment would bring the number
  // back.
  void Show(const Tips::TipsContent& tips) {
    tips_ = tips;
    bag_ = ItemBags::bagOf(tips.item.m_id);
    tips_.item.m_itemNum = 0;  // the tips count what the player has
    tips_.item.countText.clear();
  }
};
// It adds nothing but the flag, which is constant for the panel's lifetime.
struct BigPanel final : Panel {
  BigPanel() : Panel(true) {}
};

const PanelClass tips[] = {
    PanelClass::of<Panel>(Tips::ItemTipsPanel), PanelClass::of<BigPanel>(Tips::BigItemTipsPanel)};

}  // namespace
}  // namespace layer
