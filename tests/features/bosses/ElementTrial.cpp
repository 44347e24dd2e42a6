/*
 * Drives the element trial of the boss hunt through its screens: tables and server messages are
 * fed in, buttons are pressed, and the texts shown and messages sent are compared. The fixture
 * lays down the tables that the expected numbers come from, and open() brings up the hub with two
 * areas and a known amount of rage. Reading a sent message or the floating texts also uses them
 * up, so the order of the checks matters, and forgetSent() clears what earlier steps sent before a
 * check that nothing goes out.
 */
#include "core/timer.h"
#include "features/bosses/BossHuntManager.h"
#include "features/bosses/BossHuntManagerPrivate.h"
#include "headless/HostAnnouncements.h"
#include "headless/Networker.h"
#include "headless/Screens.h"
#include "schema/DungeonManager.h"
#include "schema/ServerSwitchManager.h"
#include "tests/Game.h"

using namespace BossHuntManager;

namespace {

constexpr int64_t springs = 2620001, ruins = 2620002, city = 2000000;

struct ElementTrial : InGame {
  ElementTrial() {
    table(
        "ElementTrial",
        "MapID Order MapName BossBorn RankBase ShowPrizes1\n2620001 1 Wind [[1,9001]] 100 "
        "[[1005,301],[0,302]]\n"
        "2620001 2 Fire [[1,9002]] 150 []\n"
        "2620002 1 Ice [[1,9101]] 300 []");
    // DropBonus counts in ten-thousandths: the 2550 of totem 4 reads as 25.5%, and it lifts Wind's
    // base of 100 to 125.5, shown as 125.
    table("ElementTrialTotems", "ID DropBonus\n1 1000\n4 2550");
    // The 300 is the rage a player has before buying, so 200 bought make the 500 behind the slash.
    // The 1000 caps what can be held, and the 600 is the span of the totems in seconds.
    table("globalSetupText", "ID Param2\nElementTrial_nuqi [[300,3079,0,1000]]\nElementTrial_tuteng [[600]]");
    opens({64, 125, 382});
    receive(msg::GS2U_ActivityOpenList{.m_activity_list = {{50}, {480}}});
  }
  // The start lies 100 seconds back, which leaves 500 of the 600 seconds, hence the 08:20 in the
  // tests. The clock is read at the call, so a later call gives a later start.
  msg::TrialArea area(int64_t order, int64_t state, int64_t totem) {
    return {springs, order, int64_t(timer::time()) - 100, state, totem};
  }
  void open() {
    openKind(ElementTrialKind);
    tick();
    // Wind has state 1 and gets its bonus. Fire has state 0 and stays at 150, although it names a
    // totem too.
    receive(msg::GS2U_GetElementTrialUIRet{
        .m_area_list = {area(1, 1, 4), area(2, 0, 1)}, .m_buy_curse = 200, .m_used_curse = 120});
    forgetSent();
  }
  static constexpr int64_t ElementTrialKind = BossHuntManager::ElementTrial;
};

TEST_F(ElementTrial, ShowsItsAreasAndLeadsIn) {
  open();
  EXPECT_EQ(column("TheOmenMainPanel", "Trial/Areas", "Name"), "Wind|Fire");
  EXPECT_EQ(column("TheOmenMainPanel", "Trial/Areas", "Totem"), "<color=#c956ff>25.5%</color>|")
      << "the second one adds nothing now";
  EXPECT_EQ(column("TheOmenMainPanel", "Trial/Areas", "Points"), "Points: 125|Points: 150");
  EXPECT_EQ(headless::findScreen("TheOmenMainPanel").child("Trial/Areas/0/Prizes").children().size(), 1u)
      << "the other one is for another career";
  EXPECT_EQ(read("TheOmenMainPanel", "Trial/Rage"), "Rage used: 120/500");
  EXPECT_EQ(read("TheOmenMainPanel", "Trial/Totems"), "Other totems in 08:20");
  // Maps are counted from zero, so this chooses the ruins, and entering must name them instead of
  // the springs.
  press("TheOmenMainPanel", "Trial/Maps/1");
  EXPECT_EQ(column("TheOmenMainPanel", "Trial/Areas", "Boss"), "The hungry troll");
  press("TheOmenMainPanel", "Trial/Btn_Enter");
  press("TheOmenMainPanel", "Trial/Btn_Enter");
  EXPECT_EQ(sent<msg::U2GS_EnterElementTrial>().m_map_data_id, ruins);
  EXPECT_TRUE(sentNothing()) << "once";
}

TEST_F(ElementTrial, RageIsBoughtUpToWhatThePlayerCanHold) {
  table("vipFun", "ID Count VIP0 VIP8\n3079 8 4 4");
  open();
  // Held are 300 + 701 - 100 = 901, and a purchase of 100 would make 1001. With 700 bought it
  // comes to exactly 1000, which is still allowed.
  receive(msg::GS2U_ElementTrialCurseSync{.m_buy_curse = 701, .m_used_curse = 100});
  press("TheOmenMainPanel", "Trial/Btn_Buy");
  EXPECT_EQ(floatTexts(), "You can't hold more rage.");
  receive(msg::GS2U_ElementTrialCurseSync{.m_buy_curse = 700, .m_used_curse = 100});
  money(0, 100);
  press("TheOmenMainPanel", "Trial/Btn_Buy");
  press("VipBuyCountPanel", "Buy");
  EXPECT_EQ(sent<msg::U2GS_ElementTrialBuyCurse>().m_buy_times, 1);
  // A refusal carries no amounts, so its zeros must not replace the known ones.
  receive(msg::GS2U_ElementTrialBuyCurseRet{.m_err_code = 103026});
  sent<msg::U2GS_getDemonsRedPoint>();
  EXPECT_EQ(read("TheOmenMainPanel", "Trial/Rage"), "Rage used: 100/1000");
  EXPECT_TRUE(isTrialRed());
  receive(msg::GS2U_ElementTrialBuyCurseRet{.m_buy_curse = 800, .m_used_curse = 1100});
  EXPECT_FALSE(isTrialRed()) << "all is used";

  receive(msg::GS2U_ElementTrialCurseSync{.m_buy_curse = 700, .m_used_curse = 100});
  press("TheOmenMainPanel", "Trial/Btn_Buy");
  // Raises the purchase to two: 900 held and 200 more would exceed the 1000.
  press("VipBuyCountPanel", "AddButton");
  forgetSent();
  floatTexts();
  press("VipBuyCountPanel", "Buy");
  EXPECT_EQ(floatTexts(), "You can't hold more rage.") << "one would fit, but not two";
  EXPECT_TRUE(sentNothing());
}

TEST_F(ElementTrial, PointsRiseAndTheSumIsToldOnce) {
  receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = springs});
  tick(1);
  // Clears the earlier announcements first, so that an empty result means this very message told
  // nothing.
  const auto rises = [&](int64_t points) {
    headless::announcements().clear();
    receive(msg::GS2U_ElementTrialScoreDrop{points});
    return headless::announcements().empty() ? "" : headless::announcements().back().text;
  };
  EXPECT_EQ(rises(110), "") << "nobody knows where";
  receive(msg::GS2U_ElementTrialAreaSync{area(1, 1, 4)});
  EXPECT_EQ(read("ElementTrialBattleInfoPanel", "Area/Name"), "Wind");
  receive(msg::GS2U_GetElementTrialUIRet{.m_area_list = {area(1, 1, 4), area(2, 0, 1)}});
  EXPECT_EQ(column("ElementTrialBattleInfoPanel", "Areas", "Points"), "Points: 125|Points: 150");
  EXPECT_EQ(read("ElementTrialBattleInfoPanel", "Totems"), "Other totems in 08:20");
  EXPECT_EQ(rises(125), "Points: +125, 25.5% of them by the totem");
  // The bare base of 100 gets no remark on the totem although it is active; further down, 125 gets
  // none once the state is 0.
  EXPECT_EQ(rises(100), "Points: +100");
  receive(msg::GS2U_ElementTrialAreaSync{area(1, 0, 4)});
  EXPECT_EQ(rises(125), "Points: +125");
  EXPECT_EQ(column("ElementTrialBattleInfoPanel", "Areas", "Points"), "Points: 100|Points: 150");
  forgetSent();
  // One second more than the 500 that were left, so the totems are due to change and the areas are
  // asked for again.
  tick(501);
  sent<msg::U2GS_GetElementTrialUI>();
  EXPECT_FALSE(headless::net::isWaiting()) << "nobody is held up in a fight";

  // The sum has to outlast the change of map and the opening of the hub until OK is pressed; only
  // then may it stay away.
  receive(msg::GS2U_ElementTrialSettle{225});
  tick();
  EXPECT_EQ(read("NewConfirm", "Content"), "Points won: 225");
  receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = city});
  tick(1);
  open();
  tick();
  EXPECT_TRUE(isOpen("NewConfirm")) << "nobody had read it";
  press("NewConfirm", "OK");
  back();
  open();
  EXPECT_FALSE(isOpen("NewConfirm"));
  back();
  receive(msg::GS2U_ElementTrialSettle{90});
  EXPECT_FALSE(isOpen("NewConfirm"));
  open();
  tick();
  EXPECT_TRUE(isOpen("NewConfirm")) << "it came after the player had left";
}

}  // namespace
