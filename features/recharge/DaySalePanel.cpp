/*
 * Shows the packs of the day's sale as rows, each with its items and a button that buys it or
 * claims it for free. The packs come from RechargeManager and the prices from the products on
 * offer; the free one is claimed through RechargeRewardsManager. A redraw follows
 * `daySaleChanged`.
 */
#include "core/textAndNumbers.h"
#include "features/recharge/RechargeManager/RechargeManager.h"
#include "features/recharge/RechargeRewardsManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/gains/Gains.h"
#include "shared/screens/ItemCells.h"

namespace layer {

using namespace RechargeManager;

namespace {

// Three packs for little money, and the last one for nothing.
class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&Panel::Back)},
        {"Title", label("DayDirectRechargePanel_Title")},
        {"Packs", rows([] { return std::min(daySalePacks().size(), dayPacks); }, &Panel::draw)},
    };
  }
  void enable() override { redrawsOn(daySaleChanged); }

  static void draw(Node row, int64_t index) {
    const auto& pack = daySalePacks()[index];
    // Packs count from 1, rows from 0: row 0 is pack 1 with the product `DIRECT_BUY1`. The pack
    // whose number equals `dayPacks` is the free one.
    const int64_t number = index + 1;
    const bool isFree = number == dayPacks, isTaken = isDayPackTaken(number);
    const auto product = offeredProduct(str("DIRECT_BUY", number));
    row.child("Name").setText(pack.m_rebateAward.m_name);
    showItemCells(row.child("Items"), gains(pack.m_rebateAward));
    row.child("Taken").setActive(isTaken);
    row.child("Taken").setText(ScriptCallHost::phrase("AwardItem_Geted"));
    const Node button = row.child("Btn_Get");
    // A paid pack without a product on offer has no price and can't be bought, so its button is
    // hidden, as it is once the pack is taken.
    button.setActive(!isTaken && (isFree || product));
    button.setRedPoint(isFree);
    // `!product` is tested before the price is read, as `product` may be empty here.
    button.setText(
        isFree || !product ? ScriptCallHost::phrase("AwardItem_Get") : priceText(product->discount_price));
    if (isFree) button.onPress([] { RechargeRewardsManager::claim(RechargeRewardsManager::ofDaySale); });
    else if (product) button.onPress([number] { buyDayPack(number); });
  }
};

}  // namespace

SCREEN(DaySalePanel, Panel)

}  // namespace layer
