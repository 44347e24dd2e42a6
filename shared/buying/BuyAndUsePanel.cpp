/*
 * Offers the missing items at a total price and, once that is paid, hands over to the caller's
 * callback. The caller supplies the item, the unit price and the callbacks, while this screen only
 * adds up the price and passes on whether the player wants to be asked again.
 */
#include "core/textAndNumbers.h"
#include "screens/PanelScript.h"
#include "screens/QuickTapGuard.h"
#include "shared/growth/Growth/Cost.h"
#include "shared/player/Currencies.h"
#include "shared/screens/ItemCells.h"
#include "shared/screens/SharedScreens.h"

namespace layer {
namespace {

// Offers to buy as many of an item as are missing, and to go on with them at once.
class Panel final : public PanelScript, public QuickTapGuard {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&Panel::Close)},
        {"Title", label("RotaryBuyAndUsePanel_Title")},
        {"Item", itemCells([this] {
           return List<ItemCellData>{{.m_itemId = missing_.itemId, .m_itemNum = missing_.count}};
         })},
        {"Price", costs([this] { return List<Cost>{price()}; })},
        {"AsksNoMore", label("RotaryBuyAndUsePanel_AsksNoMore"), onWhile([this] { return asksNoMore_; }),
         toggles([this](bool on) { asksNoMore_ = on; })},
        {"Btn_Buy", label("MonthCard_Buy"), press(&Panel::buy)},
    };
  }

  void awake() override { on("NewDay", &Panel::Close); }  // on a new day the player may need no item

  // Three missing items at 20 each cost 60; the same figure is shown and paid.
  Cost price() const { return {missing_.currencyType, math::product(missing_.unitPrice, missing_.count)}; }
  // The screen stays open until the payment has gone through or the player leaves it for another
  // way; both closures close it first and then call the caller. They hold their own copies of the
  // callbacks, because Show() can replace the request in the meantime.
  void buy() {
    const message::Agreeing agreeing(missing_.asked);
    auto close = whileHere(&Panel::Close);
    auto paid = [close, confirm = missing_.callback, asksNoMore = asksNoMore_] {
      close();
      confirm(asksNoMore);
    };
    auto leave = [close, leave = missing_.leave] {
      close();
      leave();
    };
    pay(price(), "Task_optimization2", paid, {leave, missing_.back});
  }

  CommonNotice::BuyAndUse missing_;
  bool asksNoMore_ = false;

 public:
  void Show(const CommonNotice::BuyAndUse& missing) {
    missing_ = missing;
    // The screen object is used again, so a tick from the previous request must not count for this
    // one.
    asksNoMore_ = false;
  }
};

}  // namespace

SCREEN(CommonNotice::BuyAndUsePanel, Panel)

}  // namespace layer
