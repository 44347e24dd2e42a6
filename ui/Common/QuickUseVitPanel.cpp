/*
 * Lists stamina potions from the "Spirit_Water" setting together with what the bag holds of them.
 * Each row has one button, which uses a held potion or opens the quick purchase for one that isn't
 * held. The list isn't stored: each drawing works it out again, so a redraw is enough to follow
 * the bag.
 */
#include "CommonClass/ItemCells.h"
#include "CommonClass/PanelScript.h"
#include "core/print.h"
#include "host/Items.h"
#include "host/Notices.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "manager/ItemBagBaseClass.h"
#include "manager/ShopManager.h"
#include "ui/Common/SharedScreens.h"

namespace {

// The potions that restore stamina: those that the player holds, then the one that can be bought.
class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_BG", press(&Panel::Close)},
        {"BGSmall/L_Text_Title", label("AutoString_Text1")},
        {"BGSmall/Text_Close", label("DemonSquare_Desc52")},
        {"BGSmall/Text_None", label("AutoString_Text2"), showsWhile([] { return potions().empty(); })},
        {"BGSmall/ScrollView/Viewport/Ts_Content", releasesCellsOfRows("Img_Icon"),
         copies("BGSmall/ScrollView/Viewport/Ts_Item", potions, &Panel::drawPotion)},
    };
  }

  static List<ItemCellData> potions() {
    List<ItemCellData> potions;
    auto add = [&](const List<int64_t>& row) {
      // A row starts with the item id and a flag. A flag of 1 keeps the potion listed with a count
      // of 0; others appear only while held.
      int64_t itemId = row[0], held = ItemBagBaseClass::GetItemCount(itemId);
      if (held > 0 || row[1] == 1) potions.push_back({.m_itemId = itemId, .m_itemNum = held});
    };
    for (const auto& row : ScriptCallHost::GetGlobalSetupTextParam2("Spirit_Water"))
      guarded([&] { add(row); });
    // false sorts before true, so held potions come first, and ids decide within each group. With
    // none of 7 and two of 9, 9 stands above 7.
    std::ranges::sort(potions, {}, [](const ItemCellData& potion) {
      return std::pair(potion.m_itemNum == 0, potion.m_itemId);
    });
    return potions;
  }

  void drawPotion(Node row, const ItemCellData& potion) {
    // The count at drawing time picks the picture, the text and the action together, so the button
    // does what it says.
    bool held = potion.m_itemNum > 0;
    showItemCells(row.child("Img_Icon"), {potion});
    row.child("Text_ExpAdd").setText(ScriptCallHost::GetItemSDesc(potion.m_itemId));
    Node button = row.child("Btn_UseExpBuff");
    button.setSprite(held ? "Atlas00/H00_btn_daneih" : "Atlas00/H00_btn_danei_02");
    button.child("Text").setText(ScriptCallHost::String(held ? "AutoString_Text3" : "AutoString_Text4"));
    button.onPress(whileHere([=, this] { held ? Use(potion) : Buy(potion.m_itemId); }));
  }

  void Use(const ItemCellData& potion) {  // all of them, by the id of the first
    auto held = ItemBagBaseClass::GetItemDataByCfgId(potion.m_itemId);
    // The bag is asked again, since the count may have changed since the row was drawn. The panel
    // closes whether or not the potion could be used.
    if (held.empty() || !ScriptCallHost::ExistItem(potion.m_itemId)) {
      print(held.empty() ? "体力药水不在背包" : "配置数据为空");
      ScriptCallHost::ShowFloatText(ScriptCallHost::String("AutoString_Text5"));
    } else {
      ItemBagBaseClass::BindUseFunc(held[0]);
    }
    Close();
  }
  void Buy(int64_t itemId) {
    // leave is copied out of way_, so the callback doesn't depend on the panel's member when it
    // runs.
    auto leaveAll = [leave = way_.leave, close = whileHere(&Panel::Close)] {
      leave();
      close();
    };
    // The redraw passed along rebuilds the list, which turns a potion that is now held from "buy"
    // to "use".
    ShopManager::OpenQuickBuyNShopId(itemId, whileHere(&Panel::redraw), {}, leaveAll, way_.back);
  }

  WayBack way_;

 public:
  void Show(const WayBack& way) { way_ = way; }
};

}  // namespace

SCREEN(CommonNotice::OpenQuickUseVitPanel, Panel)
