/*
 * Drives the reset of recharge bonuses with a set clock and server messages, first through the
 * state of its button, then through the recharge panel. Activity 8 runs from noon to noon + 100
 * and allows two resets. A press leads to a question or a request, the answer to a request for the
 * player's data, and the next reset has to wait until that data has arrived.
 */
#include "features/promotions/rechargeReset.h"

#include "features/recharge/RechargeManager/RechargeManager.h"
#include "headless/Networker.h"
#include "schema/PlayerInfo.h"
#include "schema/rechargeReset.h"
#include "tests/features/promotions/Activities.h"

namespace {

using namespace PromotionCenterManager;

struct Resets : Activities {
  Resets() {
    table(
        "rebate",
        "ID moneyProportion ammount1 ammount2 ammount3 order rebate1 first2 ShowNum\n"
        "10744 1000 60 300 300 [[2,1]] 0 150 2\n");
    text("YYHD_shouchongchongzhi2", "reset");
    text("YYHD_shouchongchongzhi4", "done");
    text("YYHD_shouchongchongzhi6", "not yet");
    text("YYHD_shouchongchongzhi7", "closed");
    text("YYHD_kfkh22", "Sure");
  }
  static Activity activity() {
    return {
        .m_id = 8, .m_type = 116, .m_startTime = noon, .m_endTime = noon + 100, .m_firstRechargeRest = {{2}}};
  }
  static std::string button() {
    const ResetButton told = resetButton();
    return str(told.isActive ? "+" : "-", told.text);
  }
};

TEST_F(Resets, TheButtonIsActiveWhileResetsAreLeft) {
  EXPECT_EQ(button(), "-closed");
  tell(activity());
  EXPECT_EQ(button(), "+reset");
  at(noon - 1);
  EXPECT_EQ(button(), "-not yet");
  at(noon + 101);
  EXPECT_EQ(button(), "-closed");
  // The last second still belongs to the activity: noon + 100 can reset, noon + 101 is closed.
  at(noon + 100);
  Activity next = activity();
  next.m_id = 9, next.m_startTime += 200, next.m_endTime += 200;
  receive(msg::GS2U_sendActivityBaseListEx{0, {activity(), next}});
  EXPECT_EQ(button(), "+reset") << "the next one is told already";
  tell({.m_id = 8, .m_first_reset = 1});
  EXPECT_EQ(button(), "+reset");
  // With 2 of 2 resets used the button goes inactive but keeps its usual text, because the
  // activity itself still runs.
  tell({.m_id = 8, .m_first_reset = 2});
  EXPECT_EQ(button(), "-reset");
  receive(msg::GS2U_sendActivityBaseListEx{});
  EXPECT_EQ(button(), "-closed");
  resetRecharge();
  EXPECT_EQ(floatTexts(), "closed");
}

TEST_F(Resets, ThePlayerIsAskedWhileABonusIsStillOpen) {
  tell(activity());
  RechargeManager::showRechargePanel();
  // Drops what opening the panel may have sent, so that sentNothing below speaks of the press
  // alone.
  forgetSent();
  press("RechargePanel", "Btn_Reset");
  tick();
  EXPECT_TRUE(sentNothing()) << "the pack of 300 would still give its bonus";
  press("NewConfirm", "Sure");
  EXPECT_EQ(sent<msg::U2GS_GetFirstRechargeResetReq>().m_ac_id, 8);
  receive(msg::GS2U_FirstRechargeResetRet{0, 8});
  EXPECT_EQ(floatTexts(), "done");
  EXPECT_EQ(sent<msg::U2GS_getPlayerActivityData>().m_id, 8);
  EXPECT_TRUE(headless::net::isWaiting()) << "until the new state is there";

  receive(msg::PlayerBasePropertyChanged{.m_index = 60, .m_value = 2});
  press("RechargePanel", "Btn_Reset");
  EXPECT_TRUE(sentNothing()) << "the first one isn't counted yet";
  tell(Player{.m_id = 8, .m_first_reset = 1});
  // Puts time between the press above and the next two, since presses in quick succession count
  // once.
  tick(0.3);
  press("RechargePanel", "Btn_Reset");
  press("RechargePanel", "Btn_Reset");
  EXPECT_EQ(sent<msg::U2GS_GetFirstRechargeResetReq>().m_ac_id, 8);
  EXPECT_TRUE(sentNothing()) << "two quick presses reset once";
}

}  // namespace
