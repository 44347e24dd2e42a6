#include "CommonClass/PanelScript.h"
#include "host/Items.h"
#include "host/Texts.h"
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
    };
  }
  bool onEscKeyDown() override {
    Close();
    return true;
  }

  ItemCellData item_;

 public:
  void Show(const ItemCellData& item) { item_ = item; }
};

}  // namespace

SCREEN(Tips::ItemTips, Panel)
