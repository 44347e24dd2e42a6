/*
 * Lists the goods of one milestone with their old and new prices and a button to buy each. Show()
 * stores goods_, milestone() looks up the row by goods_.milestone, and the grid makes one cell per
 * entry of BuyItem through fillCell(). A press only sends the request; an entry looks bought once
 * the cells are filled again.
 */
#include "config/columns.h"
#include "core/helper.h"
#include "host/Texts.h"
#include "schema/ActionHintInfoManager.h"
#include "screens/PanelScript.h"
#include "shared/cells/GetIconSprite/GetIconSprite.h"
#include "shared/player/ActionHintInfoManager.h"
#include "shared/player/Currencies.h"
#include "shared/player/PlayerInfo/PlayerInfo.h"
#include "shared/screens/CommonUI/Cells.h"
#include "shared/screens/ItemCells.h"

namespace layer {

using namespace ActionHintInfoManager;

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

  void enable() override { keep(PlayerInfo::setUpdateBattlePropCallback(whileHere(&Panel::redraw))); }

  // The controls use the result without a check, so goods_.milestone must be a key of
  // ActionHintData.
  Found<ActionHintRow> milestone() const { return ActionHintData.Get(goods_.milestone); }

  void fillCell(Node cell, const List<int64_t>& goods) {
    // The order of the columns is that of the table's lists: first the number that is sent when
    // the player buys, last the price and its rate.
    const auto [number, item, count, currency, price, rate] = columns<6>(goods);
    cell.child("name").setText(GetIconSprite::itemName(item));
    showItemCells(cell.child("icon"), {{.m_itemId = item, .m_itemNum = count}});
    cell.child("money1").setText(ScriptCallHost::GetStringByName("OLD_PREICE"));
    cell.child("moneyicon1").setItemIcon(CurrencyType::asItem(currency));
    CommonUI::setNumber(cell.child("old_price"), static_cast<double>(price));
    cell.child("money2").setText(ScriptCallHost::GetStringByName("NEW_PRICE"));
    cell.child("moneyicon2").setItemIcon(CurrencyType::asItem(currency));
    CommonUI::setNumber(cell.child("new_price"), math::share(price, rate));

    bool bought = isBought(goods_.milestone, number);
    Node buy = cell.child("Button");
    buy.child("Text").setText(ScriptCallHost::GetStringByName(bought ? "SHOP_AlreadyBuy" : "SHOP_BUY"));
    // Until the milestone is reached the button reads SHOP_BUY but can't be pressed; for a bought
    // entry the text changes too.
    buy.setPressable(goods_.reached && !bought);
    buy.onPress(whileHere([this, number] { U2GS_buyActionItem(goods_.milestone, number); }));
  }

  Goods goods_;

 public:
  void Show(const Goods& goods) { goods_ = goods; }
};

}  // namespace

SCREEN(ActionItemPanel, Panel)

}  // namespace layer
