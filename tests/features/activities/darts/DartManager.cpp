/*
 * Tests the dart stand: invitations, throws, the shop for the score, the rebate for recharging and
 * the hours when the stand is closed. The fixture holds two messages, told for the event and own
 * for the player's state; a test changes them and receives them again to play the server. The
 * screen opens after the player has asked and the answer has come. Time is set by hand, because
 * closing and the red dots depend on the day. Many checks send a button press twice or change
 * state between question and answer, to see that nothing is sent or counted wrongly.
 */
#include "features/activities/darts/DartManager.h"

#include "core/ModuleState.h"
#include "core/timer.h"
#include "headless/Clock.h"
#include "headless/Screens.h"
#include "headless/Widgets.h"
#include "host/PlayerPrefs.h"
#include "host/UIManager.h"
#include "schema/DungeonManager.h"
#include "screens/detours.h"
#include "shared/player/Currencies.h"
#include "tests/Game.h"

using namespace DartManager;

namespace {

// A whole multiple of 86400, so the offsets given to at() count from the start of a day in UTC.
constexpr int64_t midnight = 1'700'006'400, hour = 3600, day = 24 * hour;
constexpr std::string_view stand = "DartPanel", shop = "RotaryShopPanel", thanks = "DartThankPanel";

struct Darts : InGame {
  Darts() : InGame(80, [] { table("Mapsetting", "ID MapAi\n2000000 999"); }) {
    at(12 * hour);
    table("Item", "ID Name\n5 Potion\n6 Shield\n7 Crown\n1011 Diamonds\n1030 Feats");
    // The event ends after three days but is shown for a fourth, in which the score can still be
    // spent.
    told.m_startTime = midnight;
    told.m_endTime = midnight + 3 * day;
    told.m_showEndTime = midnight + 4 * day;
    told.m_curDay = 2;
    // The levels of the first scene open with the player's level, those of the fourth with what
    // they recharge.
    told.m_match_list = {
        {.m_type = 4,
         .m_link_list = {{1, 2, 3, 20}},
         .m_activation_list = {{1, 4, 60}},
         .m_consume_list = {{1, 11, 25}}},
        {.m_type = 1,
         .m_link_list = {{1, 1, 2, 10}, {2, 5, 10, 50}},
         .m_activation_list = {{1, 1, 30}, {2, 1, 90}},
         .m_consume_list = {{2, 3, 0}, {1, 11, 40}},
         .m_obtain_list = {{5, 1, 8}, {5, 2, 9}, {2, 100, 6}}}};
    own.m_dartsID = dartEventId;
    own.m_recharge = 45;
  }
  // Sets the server's time and the local clock together, so that they can't drift apart within a
  // test.
  void at(int64_t time) {
    const auto now = static_cast<double>(midnight + time);
    timer::set_cur_ser_time(now);
    headless::clock::set(now);
    tick();
  }
  // Plays the whole way to an open screen. The event goes first, since it is the player's own
  // state that opens the screen.
  void open(Callback<> back = {}) {
    openScreen(std::move(back));
    EXPECT_EQ(sent<msg::U2GS_getDartsInfo>().m_dartsID, dartEventId);
    receive(told);
    receive(own);
    tick();
  }
  // The last ring hit in the first scene, which is kept in the preferences.
  int64_t dart() { return PlayerPrefs::GetInt("DartRing1"); }

  msg::GS2U_sendDartsBaseInfo told;
  msg::GS2U_sendDartsSaveInfo own;
};

TEST_F(Darts, AreThrownAtScenesThatInviteThePlayer) {
  // The player already has level 1 of the first scene, so of its two invitations the one to level
  // 2 is shown.
  own.m_invite_list = {{1, 1}, {4, 1}, {1, 2}};
  own.m_match_list = {{.m_type = 1, .m_level = 1, .m_ring = 7}};
  open();
  EXPECT_EQ(read(stand, "Invitation/Text"), "The meadow invites you to level 2.");
  EXPECT_FALSE(sees(stand, "Btn_Throw"));
  press(stand, "Btn_Accept");
  press(stand, "Btn_Accept");
  EXPECT_EQ(sent<msg::U2GS_activeDarts>().m_level, 2);
  EXPECT_TRUE(sentNothing());
  own.m_invite_list = {};
  own.m_match_list = {{.m_type = 1, .m_level = 2, .m_ring = 7, .m_times = 3}};
  receive(own);
  receive(msg::GS2U_activeDartsResult{.m_type = 1, .m_level = 2});
  EXPECT_EQ(floatTexts(), "Darts for The meadow: 9");
  // Level 2 has the link {2, 5, 10, 50}: the rings start at 5 and rise by 10, and the last one is
  // 50 in place of 45. A throw takes 3 darts, as {2, 3, 0} says.
  EXPECT_EQ(column(stand, "Target", ""), "5|15|25|35|50");
  EXPECT_EQ(read(stand, "Cost/Text"), "3 (you have 3)");

  press(stand, "Btn_Throw");
  press(stand, "Btn_Throw");
  EXPECT_EQ(sent<msg::U2GS_peltDarts>().m_type, 1);
  EXPECT_TRUE(sentNothing());
  own.m_match_list[0].m_ring = 25;
  own.m_match_list[0].m_times = 0;
  own.m_max_point = 250;
  // The new state comes before the result of the throw. The score on the screen stays at 7 until
  // the dart has landed, or it would give the result away.
  receive(own);
  receive(msg::GS2U_peltDartsResult{.m_type = 1, .m_ring = 25});
  EXPECT_EQ(floatTexts(), "");
  EXPECT_EQ(column(stand, "Score/Scenes", ""), "7|0|0|0");
  tick(0.6);
  // A second result during the flight starts it anew: 0.6 seconds later the dart is still in the
  // air, 1.2 seconds later it has landed.
  receive(msg::GS2U_peltDartsResult{.m_type = 1, .m_ring = 25});
  tick(0.6);
  EXPECT_TRUE(sees(stand, "Flying")) << "the second number is still on its way";
  tick(0.6);
  EXPECT_FALSE(sees(stand, "Flying"));
  EXPECT_EQ(column(stand, "Score/Scenes", ""), "25|0|0|0");
  EXPECT_EQ(dart(), 25);
  EXPECT_TRUE(sees(stand, "Best/UI_feibiao1"));

  // Without darts a throw costs money.
  EXPECT_EQ(read(stand, "Cost/Text"), "40");
  press(stand, "Btn_Throw");
  tick();
  EXPECT_TRUE(isOpen("GainWayPanel"));
  EXPECT_TRUE(sentNothing());
  press("GainWayPanel", "Btn_Quit");
  money(CurrencyType::diamonds, 40);
  press(stand, "Btn_Throw");
  sent<msg::U2GS_peltDarts>();
  press(stand, "The castle");  // looks at another scene: the dart still counts for the first one
  // 15 is less than the best ring, 25. The record stands, but the last dart is still remembered as
  // 15.
  receive(msg::GS2U_peltDartsResult{.m_type = 1, .m_ring = 15});
  EXPECT_EQ(floatTexts(), "Ring 15. Your best one stands.");
  EXPECT_EQ(dart(), 15);
  EXPECT_FALSE(sees(stand, "Dart"));
  press(stand, "The meadow");
  EXPECT_TRUE(sees(stand, "Dart"));
  EXPECT_FALSE(sees(stand, "Best/UI_feibiao1")) << "a record is celebrated once";
  receive(msg::GS2U_newInvitation{{{1, 3}}});
  EXPECT_FALSE(sees(stand, "Dart")) << "the invitation stands in its place";
}

TEST_F(Darts, AThrowCostsWhatThePlayerWasTold) {
  money(CurrencyType::boundDiamonds, 5);
  money(CurrencyType::diamonds, 900);
  own.m_match_list = {{.m_type = 1, .m_level = 2, .m_ring = 7}};
  // Changes the price while the screen is open. The first scene is entry 1 of the list, as the
  // fourth comes first there.
  auto costs = [this](int64_t price) {
    told.m_match_list[1].m_consume_list = {{1, CurrencyType::boundDiamonds, price}};
    receive(told);
    tick();
  };
  open();
  // The player lacks 35 of the 40 bound diamonds and is asked about paying with diamonds. If the
  // price has risen to 400 by the time they agree, nothing is sent; at an unchanged 40 the throw
  // goes out.
  for (const int64_t price : {400, 40}) {  // what a throw costs once the player agrees to pay with diamonds
    costs(40);
    press(stand, "Btn_Throw");
    tick();
    costs(price);
    forgetSent();
    press("NewConfirm", "Buttons/1");
    EXPECT_EQ(sentNothing(), price == 400);
  }
}

TEST_F(Darts, ScenesTellWhatTheyNeed) {
  own.m_match_list = {{.m_type = 1, .m_level = 1, .m_ring = 7}};
  // Without a price in money, the scene has to tell how to earn darts. They come for every 100
  // diamonds spent: after 230, 70 are missing, and they bring 6.
  told.m_match_list[1].m_consume_list = {{2, 3, 0}};
  own.m_spent_gold = 230;
  open();
  EXPECT_EQ(read(stand, "Action/Status"), "Spend 70 more diamonds. Darts for that: 6");
  // 10 is the highest ring of level 1, so the next level counts: it needs level 90, and the player
  // has 80.
  own.m_match_list[0].m_ring = 10;
  receive(own);
  EXPECT_EQ(read(stand, "Action/Status"), "Your own levels to go for level 2: 10");
  own.m_match_list[0] = {.m_type = 1, .m_level = 2, .m_ring = 50};
  receive(own);
  EXPECT_EQ(read(stand, "Action/Status"), "You have hit all there is to hit here.");
  EXPECT_FALSE(sees(stand, "Btn_Go"));
  press(stand, "The castle");
  EXPECT_EQ(read(stand, "Invitation/Text"), "The castle hasn't invited you yet.");
  // The castle's first level asks for a recharge of 60, and 45 are there.
  EXPECT_EQ(read(stand, "Action/Status"), "Recharge 15 more.");
  own.m_match_list[0].m_level = 0;
  receive(own);
  press(stand, "The meadow");
  EXPECT_EQ(read(stand, "Action/Status"), "It does so at level 30.") << "though the player has reached it";
  press(stand, "The castle");
  press(stand, "Btn_Go");
  EXPECT_FALSE(isOpen(stand));
  EXPECT_TRUE(isOpen("RechargePanel"));
  // Coming back from the detour asks for the state again, as it may have changed.
  press("VipMainPanel", "Btn_Quit");
  sent<msg::U2GS_getDartsInfo>();

  own.m_match_list[0].m_level = 2;
  receive(own);
  press(stand, "Btn_Levels");
  press("DartRewardPanel", "The meadow");
  EXPECT_EQ(column("DartRewardPanel", "Levels", "Rings"), "1~10|5~50");
  EXPECT_EQ(column("DartRewardPanel", "Levels", "Goal"), "30~89|90 or more");
  EXPECT_EQ(read("DartRewardPanel", "Next"), "There is no higher level.");
}

TEST_F(Darts, TheStandClosesForTheNightAndAtTheEnd) {
  int64_t returns = 0;
  // Score that waits to be collected makes the dot red, so that the closing has something to put
  // out.
  own.m_max_point = 9;
  open([&] { ++returns; });
  EXPECT_TRUE(isRed());
  // The night begins ten minutes before midnight: at 601 seconds the stand is open, at 600 it is
  // closed.
  at(day - 601);
  EXPECT_TRUE(sees(stand, "Action"));
  at(day - 600);
  tick(1);
  EXPECT_FALSE(sees(stand, "Action"));
  EXPECT_EQ(read(stand, "Closed/When"), "The stand is closed for the night.");
  EXPECT_FALSE(isRed());
  at(day);
  tick(1);
  EXPECT_FALSE(sees(stand, "Action")) << "until the player comes again";
  at(3 * day);
  tick(1);
  EXPECT_EQ(read(stand, "Closed/What"), "Spend your score before it does.");
  EXPECT_EQ(returns, 0);
  back();
  EXPECT_FALSE(isOpen(stand));
  EXPECT_EQ(returns, 1);

  forgetSent();
  for (int64_t asked = 0; asked < 2; ++asked) receive(own);  // the open screen has asked on both new days
  // One second before the event disappears. The open screen stays for a while, still there after
  // 4.5 seconds and gone after 6.5.
  at(4 * day - 1);
  open([&] { ++returns; });
  tick(4);
  receive(own);  // news doesn't hold up its closing
  tick(0.5);
  EXPECT_TRUE(isOpen(stand));
  tick(2);
  EXPECT_FALSE(isOpen(stand));
  EXPECT_EQ(returns, 2);
}

TEST_F(Darts, WhoComesBackInTheMorningFindsTheStandOpen) {
  open();
  at(day - 60);
  tick(1);
  EXPECT_FALSE(sees(stand, "Action"));
  {
    // The stand doesn't count as open while the question covers it, and midnight passes in the
    // meantime. Being uncovered again isn't a new visit, so the stand stays closed.
    const Subscription question = covering(headless::findScreen("NewMainMenuPanel"), 100);
    EXPECT_FALSE(isOpen(stand));
    at(day + 60);
    tick(1);
  }
  EXPECT_FALSE(sees(stand, "Action")) << "they have been there all night";
  press(stand, "Btn_Shop");
  // Leaving for a detour and returning does count as coming again, and the stand under the shop is
  // open afterwards.
  const WayBack detour = leavingAll({[] {}});
  detour.leave();
  tick(1);
  detour.back();
  tick(1);
  press(shop, "Btn_Quit");
  EXPECT_TRUE(sees(stand, "Action"));
}

TEST_F(Darts, ADetourComesBackToTheStand) {
  int64_t returns = 0;
  told.m_des = "Once a day,Now";
  told.m_show_list = {{2, 7}};
  open([&] { ++returns; });
  press(stand, "Crown");
  EXPECT_TRUE(sees("BigItemTips", "Btn_Get")) << "though its table tells no way";
  back();
  press(stand, "The castle");
  press(stand, "Btn_Shop");
  // The detour closes both screens and must restore both, with the castle still chosen. The
  // callback waits until the player has quit the shop and then the stand.
  const WayBack detour = leavingAll({[] {}});
  detour.leave();
  EXPECT_FALSE(isOpen(stand) || isOpen(shop));
  detour.back();
  sent<msg::U2GS_getDartsInfo>();
  receive(own);
  tick();
  EXPECT_EQ(read(stand, "SceneTitle"), "The castle LV1");
  EXPECT_EQ(returns, 0);
  press(shop, "Btn_Quit");
  press(stand, "Btn_Quit");
  EXPECT_EQ(returns, 1);
}

TEST_F(Darts, WhoAsksForAnEventThatIsGoneIsTold) {
  receive(msg::GS2U_sendDartsLookInfo{});
  tick(1);
  press("NewMainMenuPanel", "Darts at the fair");
  sent<msg::U2GS_getDartsInfo>();
  // An empty answer means that the event is gone: the menu entry goes, and the wish to open the
  // stand is dropped with it.
  receive(msg::GS2U_sendDartsSaveInfo{});
  tick(1);
  EXPECT_EQ(floatTexts(), "The dart stand isn't there any more.");
  EXPECT_FALSE(sees("NewMainMenuPanel", "Activities/0"));
  receive(told);
  receive(own);
  tick();
  EXPECT_FALSE(isOpen(stand)) << "nobody asked for it any more";
  openScreen();
  // The event told above is still known, so the player's state is enough to open the screen.
  receive(own);
  tick();
  EXPECT_TRUE(isOpen(stand));
}

TEST_F(Darts, WhoHasGoneOnDoesntGetTheStandAnyMore) {
  openScreen();
  // Entering a map takes back the wish to open the stand, so the answers that follow open nothing.
  receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = 2000000});
  receive(told);
  receive(own);
  tick();
  EXPECT_FALSE(isOpen(stand));
}

TEST_F(Darts, RedDotsTellWhatWaits) {
  // Gives one digit for each scene, then the words for score and rebate, so that one string shows
  // the dots together.
  auto red = [&] {
    receive(own);
    std::string all;
    for (int64_t scene = 1; scene <= scenes; ++scene) all += isRed(scene) ? '1' : '0';
    return str(all, isScoreRed() ? " score" : "", isRebateRed() ? " rebate" : "");
  };
  receive(told);
  EXPECT_EQ(red(), "0000");
  // The first scene has a dart left and 9 of 10 rings, so it is red. The fourth has a dart too,
  // but its best ring, 20, can't be beaten. The third is red for its invitation.
  own.m_match_list = {
      {.m_type = 1, .m_level = 1, .m_ring = 9, .m_times = 1},
      {.m_type = 4, .m_level = 1, .m_ring = 20, .m_times = 1}};
  own.m_invite_list = {{3, 1}};
  EXPECT_EQ(red(), "1010");
  own.m_match_list[0].m_times = 0;
  own.m_max_point = 8;
  own.m_get_point = 7;
  // The share is in ten-thousandths: 1000 of 99 points are 9.9, rounded down to 9. With 8 received
  // one point waits; with 9 received none does, and the fraction leaves no dot behind.
  own.m_last_point = 99;
  own.m_day_percent = 1000;
  own.m_dayPoint = 8;
  EXPECT_EQ(red(), "0010 score rebate");
  own.m_get_point = 8;
  own.m_dayPoint = 9;
  EXPECT_EQ(red(), "0010");
  AnyModuleState::renewAccount();
  EXPECT_FALSE(isRed()) << "it was another account's";
}

TEST_F(Darts, TheScoreBuysThings) {
  // Entry 2 has no changeTimes, which means as many as the player likes. The param2 of an item is
  // how many come with one purchase.
  told.m_award_list = {
      {.m_index = 1, .m_integral = 10, .m_changeTimes = 4, .m_type = 1, .m_param1 = 5, .m_param2 = 3},
      {.m_index = 2, .m_integral = 100, .m_type = 2, .m_param1 = 30, .m_param2 = 60},
      {.m_index = 3, .m_integral = 5, .m_changeTimes = 2, .m_type = 1, .m_param1 = 6, .m_param2 = 1}};
  told.m_cAward_list = {
      {.m_index = 4,
       .m_integral = 7,
       .m_changeTimes = 3,
       .m_serverChangeTimes = 50,
       .m_type = 1,
       .m_param1 = 7,
       .m_param2 = 1},
      {.m_index = 5, .m_integral = 1, .m_serverChangeTimes = 20, .m_type = 1, .m_param1 = 7, .m_param2 = 2}};
  own.m_cur_point = 25;
  own.m_self_list = {{.m_index = 1, .m_times = 1}, {.m_index = 3, .m_times = 2}};
  own.m_server_list = {{.m_index = 4, .m_times = 30, .m_selfTimes = 1}, {.m_index = 5, .m_times = 20}};
  open();
  press(stand, "Btn_Shop");
  // Goods shared by all players come first, and what is sold out goes to the end. Entry 4 has
  // 50-30 left for all and 3-1 for the player; entry 5 is used up for all, so the player gets none
  // either.
  EXPECT_EQ(
      column(shop, "Goods", "Left"),
      "Left: 20 for all, 2 for you|Left: 3|As many as you like|Left: 0|Left: 0 for all, 0 for you");
  press(shop, "Goods/2/Btn_Exchange");
  EXPECT_EQ(floatTexts(), "Your score is too low.");

  press(shop, "Goods/1/Btn_Exchange");
  tick();
  press("PromotionExchangePanel", "Btn_Max");
  press("PromotionExchangePanel", "Btn_Buy");
  const auto asked = sent<msg::U2GS_exchangeDartsItem>();
  EXPECT_EQ(asked.m_index, 1);
  EXPECT_EQ(asked.m_times, 2) << "three are left, but the score is enough for two";
  own.m_cur_point = 15;
  own.m_self_list[0].m_times = 3;
  receive(own);
  receive(msg::GS2U_exchagneDartsItemResult{.m_index = 1});
  tick(3);
  // Two purchases of three potions each.
  EXPECT_EQ(read("CommonAnim", "0/Cell/UIItem/Count"), "6");
  press("CommonAnim", "BG");
  EXPECT_EQ(read(shop, "Score"), "Your score: 15");

  // With one left there is no amount to choose, and the request goes out at once.
  press(shop, "Goods/1/Btn_Exchange");  // the last one
  EXPECT_EQ(sent<msg::U2GS_exchangeDartsItem>().m_times, 1);
  receive(msg::GS2U_exchagneDartsItemResult{.m_result = 77});
  EXPECT_NE(floatTexts(), "");
  press(shop, "Goods/0/Btn_Exchange");  // of goods that all players share, one is bought at a time
  EXPECT_EQ(sent<msg::U2GS_exchangeDartsItem>().m_index, 4);
}

TEST_F(Darts, ARechargeGivesAPartOfTheScoreBack) {
  // An entry holds the day, the recharge it takes and the share in ten-thousandths. The one for
  // day 3 must not show on day 2.
  told.m_return_list = {{2, 100, 500}, {2, 300, 1250}, {2, 600, 2000}, {3, 50, 1}};
  own.m_last_point = 81;
  own.m_day_percent = 500;
  own.m_day_recharge = 200;
  told.m_curDay = 1;
  open();
  press(stand, "Btn_Thanks");
  EXPECT_FALSE(isOpen(thanks)) << "not on the first day";
  press("PopupUI", "From the second day on a part of your score comes back.");
  told.m_curDay = 2;
  receive(told);
  press(stand, "Btn_Thanks");
  EXPECT_EQ(column(thanks, "Tiers", "Share"), "5%|12.5%|20%");
  const Node bar = UIManager::FindUISceneByNameInScript(thanks, DartRebatePanel.chain).child("Bar");
  // The three tiers take equal parts of the bar, whatever they cost. A recharge of 200 lies
  // halfway between 100 and 300, which gives (1 + 0.5) / 3 = 0.5.
  EXPECT_DOUBLE_EQ(headless::widget(bar).slider->value, 0.5) << "the first tier, and half of the second";
  bar.setSize({.width = 600});
  // 5% of yesterday's 81 points are 4.05, rounded down to 4.
  EXPECT_EQ(read(thanks, "Rebate"), "Points: 4");
  press(thanks, "Btn_Claim");
  sent<msg::U2GS_getDayPoints>();
  own.m_dayPoint = 4;
  receive(own);
  receive(msg::GS2U_getDayPointsResult{});
  // The answer also places the tiers anew with the width set above: the second one ends at two
  // thirds of 600, which is 400.
  EXPECT_EQ(read(thanks, "Received"), "Received today: 4");
  EXPECT_DOUBLE_EQ(bar.parent().child("Tiers").children().at(1).position().x, 400)
      << "at the end of its part";
  press(thanks, "Btn_Claim");
  EXPECT_EQ(floatTexts(), "Recharge more, and more comes back.");
  // 600 reaches the last tier, so there is nothing more to recharge for and the text changes.
  own.m_day_recharge = 600;
  receive(own);
  press(thanks, "Btn_Claim");
  EXPECT_EQ(floatTexts(), "You have received all of it.");
}

}  // namespace
