/*
 * Sells the first recharge packs while the player hasn't recharged yet, and lists the rewards of
 * the first days. Packs come from the table `FirstChargeData`, limited to those with a product on
 * offer; the state of each day comes from RechargeRewardsManager. A claim is sent from the list of
 * days, and its answer reaches this screen directly, which for the first day closes it and leads
 * on to the next offer.
 */
#include "core/message.h"
#include "features/recharge/RechargeManager/RechargeManager.h"
#include "features/recharge/RechargeRewardsManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/screens/CommonUI/Cells.h"
#include "shared/screens/ItemCells.h"
#include "shared/screens/TaskList.h"

namespace layer {

using namespace RechargeRewardsManager;
using ScriptCallHost::phrase;

namespace {

// The packs that are sold as the first recharge, and its rewards on that day and the next two.
class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&Panel::Back)},
        {"Title", label("FirstChargePanel_Title")},
        {"Gift", hidden()},
        {"Gifts", showsWhile([] { return !hasRecharged(); }), copies("Gift", giftsForSale, &Panel::draw)},
    };
  }
  void enable() override {
    redrawsOn(changed);
    on(&Panel::GS2U_getPayAwardResult);
  }

  static List<FirstChargeRow> giftsForSale() {
    List<FirstChargeRow> sold;
    // Only gifts with a product on offer pass, and `draw` relies on this when it reads `product`
    // without a check.
    for (const auto& gift : FirstChargeData.rows())
      if (RechargeManager::offeredProduct(gift.DirectPurchase)) sold.push_back(gift);
    return sold;
  }
  static void draw(Node row, const FirstChargeRow& gift) {
    const auto product = RechargeManager::offeredProduct(gift.DirectPurchase);
    showItemCells(row.child("Items"), CommonUI::rewards(gift.Reward));
    row.child("Btn_Buy").setText(RechargeManager::priceText(product->discount_price));
    // Just the item is copied, since `product` is gone by the time the button is pressed.
    row.child("Btn_Buy").onPress([item = product->item] { buyFirst(item); });
  }
  static List<TaskShown> days() {
    List<TaskShown> days;
    // Days count from 1, and the same number goes to `claim`. A taken reward shows as claimed even
    // if it would also count as waiting.
    for (int64_t day = 1; day <= firstDays; ++day)
      days.push_back(
          {.state = isFirstRewardTaken(day) ? TaskShown::claimed
                    : firstRewardWaits(day) ? TaskShown::ready
                                            : TaskShown::doing,
           .id = day,
           .text = phrase("FirstChargePanel_Day", day),
           .rewards = CommonUI::rewards(FirstChargeAwardData.Get(day).orEmpty().ShowItem)});
    return days;
  }

  // Once the first day's reward was claimed, the player sees the offer that follows.
  void GS2U_getPayAwardResult(const msg::GS2U_getPayAwardResult& reply) {
    // Errors, answers for other offers and later days leave the screen open.
    if (reply.m_errorCode || reply.m_type != ofFirst || reply.m_index != 1) return;
    Close();
    // The callback runs later than `Close`, so it holds its own copy of `back_` and doesn't touch
    // the panel.
    afterClaimPopups([back = back_] { openScreen(repeatRecharge, back); });
  }

  // Kept besides `comesBackTo`, because the offer that follows is to lead back to the same place.
  Callback<> back_;
  TaskList days_{*this, "Days", days, [](int64_t day) { claim(ofFirst, day); }};

 public:
  void Show(const Callback<>& back) {
    back_ = back;
    comesBackTo(back);
  }
};

}  // namespace

SCREEN(FirstRechargePanel, Panel)

}  // namespace layer
