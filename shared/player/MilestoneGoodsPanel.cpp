/*
 * Shows the bonus of one milestone and a cell for each of its goods, with an old price, a new
 * price and a button to buy. Show() stores the milestone's id, and the rest is looked up from it
 * at drawing. Buying only sends a request; MilestoneManager closes this panel when the reply
 * reports success or a lack of currency.
 */
#include "config/columns.h"
#include "core/textAndNumbers.h"
#include "host/Texts.h"
#include "schema/MilestoneManager.h"
#include "screens/PanelScript.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/player/Currencies.h"
#include "shared/player/MilestoneManager.h"
#include "shared/player/PlayerInfo/PlayerInfo.h"
#include "shared/screens/CommonUI/Cells.h"
#include "shared/screens/ItemCells.h"

namespace layer {

using namespace MilestoneManager;

namespace {

class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"BG", press(&Panel::Close)},
        {"Panel/acc_Text/Text", says([this] {
           return ScriptCallHost::GetStringByName("LEADattribute") + bonusText(milestone()->Attribute);
         })},
        {"Panel/m_grid",
         copies(
             "Panel/m_grid/m_prefabs", [this] { return milestone()->BuyItem; }, &Panel::fillCell)},
    };
  }

  void enable() override { keep(PlayerInfo::followBattleProps(whileHere(&Panel::redraw))); }

  LookupResult<ActionHintRow> milestone() const { return ActionHintData.Get(goods_.milestone); }

  void fillCell(Node cell, const List<int64_t>& goods) {
    // The order of these six columns is that of the table. The first, the number of the row, is
    // what isBought() looks for and what the purchase sends, not the id of the item.
    const auto [number, item, count, currency, price, rate] = columns<6>(goods);
    cell.child("name").setText(ItemDisplay::itemName(item));
    showItemCells(cell.child("icon"), {{.m_itemId = item, .m_itemNum = count}});
    cell.child("money1").setText(ScriptCallHost::GetStringByName("OLD_PREICE"));
    // The table may name a currency by its type: 11 becomes item 1011 here, while an id of 100 or
    // more passes unchanged.
    cell.child("moneyicon1").setItemIcon(CurrencyType::asItem(currency));
    CommonUI::setNumber(cell.child("old_price"), static_cast<double>(price));
    cell.child("money2").setText(ScriptCallHost::GetStringByName("NEW_PRICE"));
    cell.child("moneyicon2").setItemIcon(CurrencyType::asItem(currency));
    CommonUI::setNumber(cell.child("new_price"), math::share(price, rate));

    bool bought = isBought(goods_.milestone, number);
    Node buy = cell.child("Button");
    buy.child("Text").setText(ScriptCallHost::GetStringByName(bought ? "SHOP_AlreadyBuy" : "SHOP_BUY"));
    // Goods of a milestone that isn't reached can be looked at but not bought. The opener decides
    // that through `reached`; it isn't worked out again here.
    buy.setEnabled(goods_.reached && !bought);
    buy.onPress(whileHere([this, number] { buyMilestoneGoods(goods_.milestone, number); }));
  }

  MilestoneGoods goods_;

 public:
  void Show(const MilestoneGoods& goods) { goods_ = goods; }
};

}  // namespace

SCREEN(MilestoneGoodsPanel, Panel)

}  // namespace layer
