/*
 * Shows the goods of the season's store and lets the player buy them. The panel works on its own
 * sorted copy of the goods in progress(): sort() renews it, draw() reads it, and a purchase reply
 * changes the count in it. buy() works out how many the player can take and hands the choice to
 * PromotionBuyPanel, whose answer becomes the request.
 */
#include "core/lookUp.h"
#include "core/message.h"
#include "core/textAndNumbers.h"
#include "features/passes/BattlePassManagerPrivate.h"
#include "features/promotions/PromotionCenterManager.h"
#include "host/Items.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/buying/GoodsPurchase.h"
#include "shared/cells/Markup.h"
#include "shared/notices/say.h"
#include "shared/notices/unlessChanged.h"
#include "shared/player/Currencies.h"
#include "shared/screens/Effect.h"
#include "shared/screens/ItemCells.h"

namespace layer {

using namespace BattlePassManager;
using ScriptCallHost::phrase;

namespace {

const Screen<> card{.path = "ui/BattlePassPanel/BattlePassStorePanel", .chain = Chains::promotionScreens + 1};
const FeatureTab tab{
    panel, store, {.name = "YYHD_bp42", .show = [] { card.Open(); }, .hide = [] { card.Close(); }}};

using Goods = msg::BadgeGoods;
constexpr int64_t inForce = 1;  // the key of a limit or condition that holds

bool needsHigherLevel(const Goods& goods) { return progress().m_battle_lv < goods.m_buy_condition.m_value; }
// The level counts only if the condition is in force: a value of 20 locks the goods at level 15
// with key 1, but not with another key.
bool isLocked(const Goods& goods) {
  return goods.m_buy_condition.m_key == inForce && needsHigherLevel(goods);
}
bool isLimited(const Goods& goods) { return goods.m_limit.m_key == inForce && goods.m_limit.m_value > 0; }
// A limit of 5 is used up at 5 purchases. A limit of 0 that is in force means sold out from the
// start, though isLimited() is false then and no count is shown.
bool isSoldOut(const Goods& goods) {
  return goods.m_limit.m_key == inForce && goods.m_limit.m_value <= goods.m_buy_times;
}

// Goods hold an item, a currency or equipment, tried in this order. Currencies are shown as their
// item. Of several pieces of equipment the first listed one stands for the goods; if there is
// nothing at all, the cell stays empty.
ItemCellData cellOf(const Goods& goods) {
  const auto& [id, count, bind] = goods.m_item;
  if (id) return {.m_itemId = id, .m_itemNum = count, .m_bind = bind};
  if (goods.m_coin.m_value)
    return {.m_itemId = CurrencyType::asItem(goods.m_coin.m_key), .m_itemNum = goods.m_coin.m_value};
  const auto pieces = cellsOf(rewardsIn(goods.m_equip, {}));
  return pieces.empty() ? ItemCellData() : pieces[0];
}

// Only cells made from equipment carry a quality; for the others it is looked up by id. A count
// below 1 is written as 1.
std::string nameOf(const ItemCellData& item) {  // with the count, all in the colour of its quality
  const std::string name =
      str(ScriptCallHost::GetItemName(item.m_itemId), "*", std::max<int64_t>(item.m_itemNum, 1));
  const int64_t quality = item.quality.value_or(ScriptCallHost::GetItemPinzhi(item.m_itemId));
  return Markup::inColourOf(quality, name, false, item.quality.has_value());
}

// The store of the season, where players spend the coins of the pass.
class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"CoinsText", label("YYHD_bp44")},
        {"Coins", says([] { return PlayerInfo::purse().battlePassCoin; })},
        {"Goods", rows([this] { return goods_.size(); }, &Panel::draw)},
    };
  }
  void enable() override {
    on(PromotionCenterManager::changed, &Panel::sort);
    on(&Panel::GS2U_BuyGloryBadgeGoodsReq);
    sort();
  }
  void disable() override { effects_.end(); }

  void sort() {
    // The order of these names is the order in the list: goods on sale, then those above the
    // player's level, then sold out ones. Sold out is tested first, so goods that are both go to
    // the end. Within a group m_sort decides.
    enum { sold, locked, soldOut };
    // This is a copy, so sorting doesn't touch the stored progress.
    goods_ = progress().m_shop;
    std::ranges::stable_sort(goods_, {}, [](const Goods& goods) {
      return std::pair(isSoldOut(goods) ? soldOut : needsHigherLevel(goods) ? locked : sold, goods.m_sort);
    });
    redraw();
  }
  // What was just bought keeps its place in the list: it is sorted again when the server tells the progress.
  void GS2U_BuyGloryBadgeGoodsReq(const msg::GS2U_BuyGloryBadgeGoodsReq& reply) {
    // BattlePassManager handles the same reply for the stored list; this one only brings the
    // panel's copy up to date.
    if (reply.m_err_code) return;
    updateBuyTimes(goods_, reply);
    redraw();
  }

  void draw(Node row, int64_t index) {
    const Goods& goods = goods_[index];
    const ItemCellData item = cellOf(goods);
    row.child("Recommended").setText(phrase("BranchAuto3015"));
    row.child("Recommended").setActive(goods.m_push == 1);
    showItemCells(row.child("Items"), {item});
    row.child("Name").setText(nameOf(item));
    effects_.keep(row.child("Highlight"), goods.m_show == 1 ? "Prefabs/VFX/UI/Fx_UI_jubaopen_biankuang" : "");
    row.child("Lock").setActive(isLocked(goods));
    row.child("Lock").setText(phrase("YYHD_bp46", goods.m_buy_condition.m_value));
    const auto bought = str(goods.m_buy_times, "/", goods.m_limit.m_value);
    // For example 3/5 in green, and 5/5 in red once the goods are sold out.
    row.child("Limit").setText(
        isLimited(goods) ? phrase("YYHD_bp33", (isSoldOut(goods) ? Markup::inRed : Markup::inGreen)(bought))
                         : "");
    const auto& [currency, price] = goods.m_price;
    row.child("Btn_Buy").setInLineText(
        str("<Item size=26 style=1 cfgid=", CurrencyType::asItem(currency), ">", price));
    row.child("Btn_Buy").setActive(!isLocked(goods) && !isSoldOut(goods));
    // The goods are captured by copy, because goods_ may be sorted anew or replaced before the
    // button is pressed.
    row.child("Btn_Buy").onPress(whileHere([this, goods] { buy(goods); }));
  }

  void buy(const Goods& goods) {
    constexpr int64_t atOnce = 50;
    if (isSoldOut(goods)) return say("YYHD_bp45");
    const auto& [currency, price] = goods.m_price;
    // The smallest of three bounds counts. With a limit of 10, 4 bought, and 500 coins at a price
    // of 90, it is min(50, 6, 5) = 5. Goods without a price skip the division, and a player who
    // can't afford one gets 0.
    int64_t most = atOnce;
    if (isLimited(goods)) most = std::min(most, goods.m_limit.m_value - goods.m_buy_times);
    if (price > 0) most = std::min(most, PlayerInfo::amountOf(currency) / price);
    const WayBack way = wayBack();
    // Only the ids are kept, and the goods are looked up again in the current progress. If they
    // are gone, an empty entry stands in and the values differ from before. The number bought so
    // far isn't among the compared values.
    auto offered = [shop = goods.m_shop_id, id = goods.m_goods_id] {
      auto same = [=](const Goods& other) { return other.m_shop_id == shop && other.m_goods_id == id; };
      const Goods now = LookupResult(lookUpIf(progress().m_shop, same)).orEmpty();
      return std::tuple(season().orEmpty().m_id, cellOf(now), now.m_price);
    };
    GoodsPurchase::PromotionBuyPanel.Open(
        {.item = cellOf(goods),
         .title = phrase("YYHD_bp42"),
         .most = most,
         .priceId = CurrencyType::asItem(currency),
         .price = price,
         .buy = unlessChanged(
             offered,
             [goods](int64_t count) {
               // The season is asked for once more, as it may end while the purchase screen is
               // open. m_buy_times means the number to buy now in this request, but the total so
               // far in the reply.
               const auto now = seasonOnSaleOrSays();
               return now && send(msg::U2GS_BuyGloryBadgeGoodsReq{
                                 .m_ac_id = now->m_id,
                                 .m_shop_id = goods.m_shop_id,
                                 .m_goods_id = goods.m_goods_id,
                                 .m_buy_times = count});
             }),
         .leave = way.leave,
         .back = way.back});
  }

  List<Goods> goods_;
  Effects effects_;
  LevelPage level_{*this, "YYHD_bp25"};
};

}  // namespace

SCREEN(card, Panel)

}  // namespace layer
