/*
 * One panel class serves three tips screens. Show stores what it is given in the members, and the
 * controls read them through lambdas. Only a BigTips sets isBig_, which brings up the button
 * leading to the ways of getting the item.
 */
#include "CommonClass/PanelScript.h"
#include "host/Items.h"
#include "host/Texts.h"
#include "manager/GetItemWayManger.h"
#include "manager/ItemBagBaseClass.h"
#include "ui/TipPanel/Tips.h"

namespace {

class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Background", press(&Panel::Close)},
        {"Tip/Icon", itemIcon([this] { return item_.m_itemId; })},
        {"Tip/Name", says([this] { return GetIconSprite::GetItemName(item_.m_itemId, item_.m_character); })},
        {"Tip/Desc", says([this] { return ScriptCallHost::GetItemSDesc(item_.m_itemId); })},
        {"Tip/Owned", says([this] {
           return ScriptCallHost::String("ItemTips_Owned", ItemBagBaseClass::GetItemCount(item_.m_itemId));
         })},
        {"Tip/Btn_Get", label("ItemTips_Get"), press(&Panel::ShowWays),
         showsWhile([this] { return isBig_; })},
    };
  }
  bool onEscKeyDown() override {
    Close();
    return true;
  }

  void ShowWays() {
    // Both the way and the id are copied out first, so nothing after Close() reads the panel's
    // members.
    auto [leave, back] = way_;
    int64_t id = item_.m_itemId;
    Close();
    GetItemWayManger::show(id, leave, back);
  }

  ItemCellData item_;
  WayBack way_;
  bool isBig_ = false;

 public:
  void Show(const ItemCellData& item) { item_ = item; }
  void Show(const Tips::BigTips& tips) {
    item_ = tips.item;
    way_ = tips.way;
    isBig_ = true;
  }
};

// The first two screens pass an ItemCellData and the last a BigTips, which decides the Show
// overload.
const PanelClass tips[] = {PanelClass::of<Panel>(Tips::ItemTips), PanelClass::of<Panel>(Tips::EquipTips),
                           PanelClass::of<Panel>(Tips::BigItemTips)};

}  // namespace
