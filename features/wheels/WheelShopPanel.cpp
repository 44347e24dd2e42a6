/*
 * Sells goods for the points of one wheel. Rows are drawn from exchanges(), and a press leads to
 * exchange(), which works out how many can be had and then buys at once or opens the purchase
 * screen. Either way the order goes out through takeFrom().
 */
#include "core/lookUp.h"
#include "features/wheels/WheelManagerPrivate.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/buying/GoodsPurchase.h"
#include "shared/notices/say.h"
#include "shared/notices/unlessChanged.h"
#include "shared/screens/ItemCells.h"
#include "shared/screens/KeptOrder.h"

namespace layer {

using namespace WheelManager;
using ScriptCallHost::phrase;

namespace {

// What the points of a wheel buy.
class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&Panel::Close)},
        {"Score", says([this] { return phrase("ZhuanPan_JiFen", points()); })},
        {"Goods", copies(
                      "Good", [this] { return order_.of(exchanges(id_), &Exchange::index); }, &Panel::draw)},
    };
  }
  void enable() override { redrawsOn(changed); }

  int64_t points() const { return standing(id_).m_changeIntegral; }

  void draw(Node row, const Exchange& good) {
    showItemCells(row.child("Icon"), {good.item}, wayBack());
    row.child("Price").setText(good.price);
    // Only 1 to 9 is shown as a discount; 0 and 10 hide the label.
    row.child("Discount").setActive(0 < good.discount && good.discount < 10);
    row.child("Discount").setText(phrase("RotaryPanel_Discount", good.discount));
    // A most of 0 means no limit. Otherwise the rest is shown: 5 allowed and 2 taken leave 3.
    row.child("Left").setText(
        !good.most ? phrase("ZhuanPan_BXC")
                   : phrase(good.isShared ? "ZhuanPan_QuanFu2" : "ZhuanPan_DuiHuan", good.most - good.taken));
    const Node button = row.child("Btn_Exchange");
    button.setText(phrase(good.isGone() ? "ZhuanPan_YiDuiHuan" : "DartShopPanel_Exchange"));
    button.setEnabled(!good.isGone());
    button.onPress(whileHere([this, good] { exchange(good); }));
  }

  void exchange(const Exchange& good) {
    constexpr int64_t any = 999;
    // The smaller of what the points pay for and what the limit leaves, with 999 where there is no
    // bound. With 250 points, a price of 100 and 4 of 5 taken, that is min(2, 1) = 1. Testing the
    // price first avoids dividing by zero.
    const int64_t most =
        std::min(good.price > 0 ? points() / good.price : any, good.most ? good.most - good.taken : any);
    if (good.price > points()) return say("ZhuanPan_JiFenBuZu");
    auto buy = [id = id_, index = good.index](int64_t count) { return takeFrom(id, shop, index, count); };
    // Reads item and price anew on each call. A good that has gone meanwhile gives an empty one,
    // which no longer matches the offer.
    auto offered = [id = id_, index = good.index] {
      const auto now = exchanges(id);
      const Exchange good = LookupResult<Exchange>(lookUp(now, index, &Exchange::index)).orEmpty();
      return std::pair(good.item, good.price);
    };
    // With just one to be had there is no number to choose.
    if (most == 1) buy(1);
    else
      GoodsPurchase::PromotionExchangePanel.Open(
          {.item = good.item, .most = most, .buy = unlessChanged(offered, buy)});
  }

  int64_t id_ = 0;
  KeptOrder order_;

 public:
  void Show(int64_t id) {
    id_ = id;
    // The kept order belongs to the goods shown before, perhaps those of another wheel.
    order_.forget();
  }
};

}  // namespace

SCREEN(WheelShopPanel, Panel)

}  // namespace layer
