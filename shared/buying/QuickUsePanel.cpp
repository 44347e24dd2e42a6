/*
 * Builds a list of potions from what a derived class names, and redraws it when one is bought. A
 * press on a row uses a potion that the player holds, or else opens the quick purchase for it. The
 * derived class decides what using, describing and buying a potion entail.
 */
#include "shared/buying/QuickUsePanel.h"

#include "host/Texts.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/buying/ShopManager.h"
#include "shared/screens/ItemCells.h"

namespace layer {

Controls QuickUsePanel::controls() {
  return {
      {"Btn_BG", press(&QuickUsePanel::Close)},
      {"BGSmall/L_Text_Title", label(titleKey_)},
      {"BGSmall/Text_Close", label("DemonSquare_Desc52")},
      {"BGSmall/Text_None", label(noneKey_), showsWhile([this] { return shownPotions().empty(); })},
      {"BGSmall/ScrollView/Viewport/Ts_Content",
       copies("BGSmall/ScrollView/Viewport/Ts_Item", &QuickUsePanel::shownPotions, &QuickUsePanel::draw)},
  };
}

List<ItemCellData> QuickUsePanel::shownPotions() const {
  List<ItemCellData> shown;
  // A potion that is neither held nor sold is left out, as its row could offer nothing.
  for (auto [itemId, sold] : potions())
    if (int64_t held = ItemBags::countOf(itemId); held > 0 || sold)
      shown.push_back({.m_itemId = itemId, .m_itemNum = held});
  // false sorts before true, so held potions come first, each group by ID. With 5 and 7 held but
  // not 3, the order is 5, 7, 3.
  std::ranges::sort(shown, {}, [](const ItemCellData& potion) {
    return std::pair(potion.m_itemNum == 0, potion.m_itemId);
  });
  return shown;
}

void QuickUsePanel::draw(Node row, const ItemCellData& potion) {
  const bool held = potion.m_itemNum > 0;
  showItemCells(row.child("Img_Icon"), {potion});
  row.child("Text_ExpAdd").setText(describe(potion.m_itemId));
  Node button = row.child("Btn_UseExpBuff");
  button.setSprite(held ? "Atlas00/H00_btn_daneih" : "Atlas00/H00_btn_danei_02");
  button.child("Text").setText(ScriptCallHost::phrase(held ? "AutoString_Text3" : "AutoString_Text4"));
  button.onPress(whileHere([this, held, id = potion.m_itemId] {
    if (takesPress()) held ? use(id) : buy(id);
  }));
}

void QuickUsePanel::buy(int64_t itemId) {
  // Leaving for another screen from the purchase window must close this one, too.
  auto leaveAll = [leave = way_.leave, close = whileHere(&QuickUsePanel::Close)] {
    leave();
    close();
  };
  ShopManager::openQuickPurchase(
      itemId,
      {.bought = whileHere([this, itemId](int64_t) { bought(itemId); }), .way = {leaveAll, way_.back}});
}

}  // namespace layer
