/*
 * Sells the offer that follows the first recharge and hands out its reward. The controls ask
 * repeatRechargeOffer() whenever they are drawn, so the event `changed` is enough to turn the
 * countdown and the buy button into the claim button. A successful claim closes the screen and,
 * after the popups, leads on to the total recharge or back.
 */
#include "core/StoredCall.h"
#include "core/message.h"
#include "features/recharge/RechargeManager/RechargeManager.h"
#include "features/recharge/RechargeRewardsManager.h"
#include "screens/PanelScript.h"
#include "shared/screens/CommonUI/Cells.h"
#include "shared/screens/ItemCells.h"

namespace layer {

using namespace RechargeRewardsManager;

namespace {

class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&Panel::Back)},
        {"Title", label("ContinuousChargePanel_Title")},
        {"Items", itemCells([] {
           const auto& rows = MoreChargeData.rows();
           // Only the first row is shown; an empty table gives an empty list instead of a read
           // past its end.
           return rows.empty() ? List<ItemCellData>() : CommonUI::rewards(rows[0].ShowItem);
         })},
        {"Left", showsWhile([] { return secondsLeft() > 0; }),
         countsDown("ContinuousChargePanel_Left", secondsLeft, Node::Timer::hours, &Panel::redraw)},
        {"Btn_Buy", showsWhile([] { return secondsLeft() > 0 && repeatRechargeProduct(); }),
         says([] { return RechargeManager::priceText(repeatRechargeProduct()->discount_price); }),
         press(buyRepeatRechargeOffer)},
        {"Btn_Claim", label("AwardItem_Get"), showsWhile([] { return repeatRechargeOffer().waits; }),
         redPoint(true), press([] { claim(ofRepeatRecharge); })},
    };
  }
  void enable() override {
    redrawsOn(changed);
    on(&Panel::GS2U_getPayAwardResult);
  }
  static double secondsLeft() { return repeatRechargeOffer().left; }

  void GS2U_getPayAwardResult(const msg::GS2U_getPayAwardResult& reply) {
    // Answers to claims from other screens arrive here as well.
    if (reply.m_errorCode || reply.m_type != ofRepeatRecharge) return;
    Close();
    // Takes a copy of the way back, since the panel is already closed when this runs.
    afterClaimPopups([back = back_] {
      if (callFeature("TotalRechargeManager.ShowTotalRechargeBtn").truth())
        callFeature("TotalRechargeManager.OpenTotalRechargePanel", {asValue(back)});
      else back();
    });
  }

  Callback<> back_;

 public:
  void Show(const Callback<>& back) {
    back_ = back;
    comesBackTo(back);
  }
};

}  // namespace

SCREEN(RepeatRechargePanel, Panel)

}  // namespace layer
