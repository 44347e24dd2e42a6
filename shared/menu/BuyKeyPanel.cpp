/*
 * Offers the item that is sold for the wanted kind of key and hands the purchase to ShopManager,
 * passing on the caller's bought callback.
 */
#include "host/Items.h"
#include "screens/PanelScript.h"
#include "screens/QuickTapGuard.h"
#include "shared/buying/Buying.h"

namespace layer {
namespace {

class Panel final : public PanelScript, public QuickTapGuard {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&Panel::Close)},
        {"Icon", itemIcon(&Panel::item)},
        {"Name", says([this] { return ScriptCallHost::GetItemName(item()); })},
        {"Btn_Buy", label("SHOP_BUY"), press(&Panel::buy), enabledWhile([this] { return item() != 0; })},
    };
  }

  int64_t item() const { return CommonUI::soldAs(wanted_.kind); }
  void buy() {
    // The id and the callback are copied out before Close(), so the purchase doesn't depend on
    // this panel or its wanted_ any more.
    int64_t id = item();
    auto bought = wanted_.bought;
    Close();
    ShopManager::openQuickPurchase(id, {.bought = [bought](int64_t) { bought(); }});
  }

  CommonUI::KeyWanted wanted_;

 public:
  void Show(const CommonUI::KeyWanted& wanted) { wanted_ = wanted; }
};

}  // namespace

SCREEN(CommonUI::BuyKeyPanel, Panel)

}  // namespace layer
