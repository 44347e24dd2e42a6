#include "CommonClass/ItemCells.h"
#include "CommonClass/PanelScript.h"
#include "core/print.h"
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
        {content, copies("BGSmall/ScrollView/Viewport/Ts_Item", potions, &Panel::drawPotion)},
    };
  }
  void disable() override {
    for (Node row : child(content).children()) ScriptCallHost::ReleaseAllItemChild(row.child("Img_Icon"));
  }

  static List<ItemCellData> potions() {
    List<ItemCellData> potions;
    for (const auto& row : ScriptCallHost::GetGlobalSetupTextParam2("Spirit_Water")) {
      int64_t itemId = row[0], held = ItemBagBaseClass::GetItemCount(itemId);
      if (held > 0 || row[1] == 1) potions.push_back({.m_itemId = itemId, .m_itemNum = held});
    }
    std::ranges::sort(potions, {}, [](const ItemCellData& potion) {
      return std::pair(potion.m_itemNum == 0, potion.m_itemId);
    });
    return potions;
  }

  void drawPotion(Node row, const ItemCellData& potion) {
    bool held = potion.m_itemNum > 0;
    showItemCells(row.child("Img_Icon"), {potion});
    row.child("Text_ExpAdd").setText(ScriptCallHost::GetItemSDesc(potion.m_itemId));
    Node button = row.child("Btn_UseExpBuff");
    button.setSprite(held ? "Atlas00/H00_btn_daneih" : "Atlas00/H00_btn_danei_02");
    button.child("Text").setText(ScriptCallHost::String(held ? "AutoString_Text3" : "AutoString_Text4"));
    button.onPress(whileHere([=, this, itemId = potion.m_itemId] { held ? Use(itemId) : Buy(itemId); }));
  }

  void Use(int64_t itemId) {
    auto held = ItemBagBaseClass::GetItemDataByCfgId(itemId);
    if (held.empty() || !ScriptCallHost::ExistItem(itemId)) {
      print(held.empty() ? "体力药水不在背包" : "配置数据为空");
      ScriptCallHost::ShowFloatText(ScriptCallHost::String("AutoString_Text5"));
    } else {
      ItemBagBaseClass::BindUseFunc(held[0]);
    }
    Close();
  }
  void Buy(int64_t itemId) {
    auto leaveAll = [leave = leave_, close = whileHere(&Panel::Close)] {
      leave();
      close();
    };
    ShopManager::OpenQuickBuyNShopId(itemId, whileHere(&Panel::redraw), {}, leaveAll, back_);
  }

  static constexpr std::string_view content = "BGSmall/ScrollView/Viewport/Ts_Content";
  Callback<> leave_, back_;

 public:
  void Show(Callback<> leave, Callback<> back) {
    leave_ = leave;
    back_ = back;
  }
};

}  // namespace

SCREEN(CommonNotice::OpenQuickUseVitPanel, Panel)
