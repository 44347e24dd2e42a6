/*
 * Sells goods for the player's dart points. The panel takes the list of offers when it is enabled
 * and afterwards only refreshes its entries, while exchange() decides on offers fetched at the
 * press. One piece is bought directly, or a further panel asks how many; the server's reply then
 * leads to the notice of what was gained.
 */
#include "core/lookUp.h"
#include "core/print.h"
#include "core/textAndNumbers.h"
#include "core/timeText.h"
#include "features/activities/darts/DartManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/buying/GoodsPurchase.h"
#include "shared/gains/GotItems.h"
#include "shared/notices/say.h"
#include "shared/notices/unlessChanged.h"
#include "shared/screens/ItemCells.h"

namespace layer {

using namespace DartManager;
using ScriptCallHost::phrase;

namespace {

// What the score buys.
class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&Panel::Close)},
        {"Score", says([] { return phrase("ZhuanPan_JiFen", standing().m_cur_point); })},
        {"Period", says([] {
           return phrase("FeiBiao_text39", dateText("Y.MM.DD-hh:mm:ss", double(event().m_showEndTime)));
         })},
        {"Hint", label("FeiBiao_text40")},
        {"Banner", label("FeiBiao_text41")},
        {"Goods", copies(
                      "Good", [this] { return goods_; }, &Panel::draw)},
    };
  }
  void awake() override { on(&Panel::GS2U_exchagneDartsItemResult); }
  // The one place where goods_ gets a new order and gone_ is emptied.
  void enable() override {
    goods_ = shopOffers();
    gone_.clear();
    on(changed, &Panel::renew);
  }
  void renew() {  // every good keeps its place, also when it is sold out
    const auto now = shopOffers();
    // Matched by index. A good that is no longer offered keeps its last data, and a new one
    // doesn't appear until the next enable().
    for (ShopOffer& good : goods_)
      if (auto found = lookUp(now, good.index, &ShopOffer::index)) good = *found;
    redraw();
  }

  void draw(Node row, const ShopOffer& good) {
    showItemCells(row.child("Icon"), {{.m_itemId = good.item, .m_itemNum = good.count}}, wayBack());
    row.child("Price").setText(str(phrase("RANKING_INTEGRAL"), "  ", good.price));
    row.child("Left").setText(leftText(good));
    // A good that was sold out once stays grey until the screen opens anew.
    if (good.isTaken() || good.isSoldOut()) gone_.insert(good.index);
    const Node button = row.child("Btn_Exchange");
    const bool isGone = gone_.contains(good.index);
    // The text follows the present state, the greying follows gone_. So a good that is sold out,
    // but not taken up by this player, is grey and still reads as exchangeable.
    button.child("Text").setText(phrase(good.isTaken() ? "ZhuanPan_YiDuiHuan" : "DartShopPanel_Exchange"));
    if (good.isShared()) {
      button.setSprite("UniversalTextures/TY_Smallbutton");
      button.child("Text").setColor({});  // white
    }
    button.setEnabled(!isGone);
    // Hands over just the index, because exchange() looks up the current price and limits itself.
    button.onPress(whileHere([this, index = good.index] { exchange(index); }));
  }
  static std::string leftText(const ShopOffer& good) {
    // Means something only if most isn't 0, so the returns below ask for that before using it.
    // With most 5 and taken 2 it is 3; with mostOfAll 100 and takenByAll 40, ofAll is 60.
    const int64_t own = good.isTaken() ? 0 : good.most - good.taken;
    const int64_t ofAll = good.mostOfAll - good.takenByAll;
    if (good.isShared() && good.isTaken()) return phrase("FeiBiao_text48", ofAll, 0);
    if (good.isSoldOut()) return phrase("FeiBiao_text48", 0, 0);
    if (good.isShared())
      return good.most ? phrase("FeiBiao_text48", ofAll, own) : phrase("ZhuanPan_QuanFu2", ofAll);
    return good.most ? phrase("ZhuanPan_DuiHuan", own) : phrase("ZhuanPan_BXC");
  }

  void exchange(int64_t index) {
    const auto now = shopOffers();
    const auto found = lookUp(now, index, &ShopOffer::index);
    if (!found) return print(str("兑换列表有问题", index));
    const ShopOffer& good = *found;
    // Checked before affordable(), so that a lack of points gets its own message.
    if (good.price > standing().m_cur_point) return say("ZhuanPan_JiFenBuZu");
    auto take = [index](int64_t count) {
      return send(
          msg::U2GS_exchangeDartsItem{.m_id = dartEventId, .m_index = index, .m_times = count},
          until([] { return standing().m_cur_point; }));
    };
    const int64_t most = good.affordable();
    // Shared goods go one piece at a time, however many the player could pay for. With a most of 1
    // there is no number to choose either.
    if (good.isShared() || most == 1) {
      take(1);
      return;
    }
    // What must still hold when the player confirms: the same item, count and price. Changed
    // limits alone don't matter here. A good that has vanished gives an empty offer, which differs
    // too.
    auto offered = [index] {
      const auto now = DartManager::shopOffers();
      const ShopOffer good = LookupResult<ShopOffer>(lookUp(now, index, &ShopOffer::index)).orEmpty();
      return std::tuple(good.item, good.count, good.price);
    };
    GoodsPurchase::PromotionExchangePanel.Open(
        {.item = {.m_itemId = good.item, .m_itemNum = good.count},
         .most = most,
         .buy = unlessChanged(offered, take)});
  }
  void GS2U_exchagneDartsItemResult(const msg::GS2U_exchagneDartsItemResult& reply) {
    if (refused(reply.m_result)) return;
    const auto request = asked<msg::U2GS_exchangeDartsItem>();
    // Searched in goods_ rather than in fresh offers, so a good that has left the offers since is
    // still found.
    const auto good = lookUp(goods_, reply.m_index, &ShopOffer::index);
    if (!good) return;
    // A good of 3 items bought 4 times shows 12. Without a remembered request it counts as bought
    // once.
    const int64_t count = math::product(good->count, request ? request->m_times : 1);
    CommonNotice::showGained({{.m_itemId = good->item, .m_itemNum = count}});
  }

  List<ShopOffer> goods_;  // in the order in which they stood when the player came
  // Indices of the goods that were taken up or sold out at some drawing since enable(); draw()
  // adds to it and never removes.
  std::set<int64_t> gone_;
};

}  // namespace

SCREEN(DartManager::DartShopPanel, Panel)

}  // namespace layer
