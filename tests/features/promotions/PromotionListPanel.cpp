/*
 * Checks the page that shows activities of several kinds as a list: shops, exchanges, login
 * rewards, paid days, draws and tickets. The fixture tells one activity with the player's record,
 * opens the page and forgets what was sent. A test then presses a button and compares the request,
 * and the helper that does so also plays the server's good answer and the new counts. Prices,
 * limits and bags are chosen so that the expected amount points to the one rule under test.
 */
#include "core/timer.h"
#include "features/promotions/PromotionCenterManager.h"
#include "features/promotions/PromotionCenterManagerPrivate.h"
#include "headless/Clock.h"
#include "screens/detours.h"
#include "shared/activities/ServerSwitchManager.h"
#include "tests/Game.h"
#include "tests/tapAgain.h"

namespace {

using namespace PromotionCenterManager;

constexpr int64_t noon = 1'700'049'600, herb = 20005, egg = 20006;
constexpr std::string_view page = "PromotionNew_Task";

struct TaskPage : InGame {
  // The page needs both the function and the switch of the promotions. The 100 coins are what most
  // of the purchases below are measured against.
  TaskPage() {
    at(noon);
    InGame::opens({gate.functionId});
    ServerSwitchManager::setSwitch(gate.switchId, true);
    table("Item", "ID Name\n20005 Herb\n20006 Egg\n1001 Coins\n");
    money(1, 100);
  }
  static void at(int64_t time) {
    headless::clock::set(double(time));
    timer::set_cur_ser_time(double(time));
  }
  // Activity and record share the id 3. The record is told before the page opens, so its first
  // lines already show the right counts.
  void opens(Activity told, Player player = {}) {
    told.m_id = player.m_id = 3;
    me = player;
    told.m_endTime = noon + 3600;
    receive(msg::GS2U_sendActivityPlayerList{{player}});
    receive(msg::GS2U_sendActivityBaseListEx{0, {told}});
    PromotionListPanel.Open(3);
    forgetSent();
  }
  // The answer alone would leave the player waiting, so the record follows it. A test that expects
  // new counts changes that record before it calls this.
  void expectAsked(const msg::ActivityAction& wanted) {
    EXPECT_EQ(sent<msg::U2GS_activityAction>(), (msg::U2GS_activityAction{wanted}));
    receive(msg::GS2U_activityActionRet{wanted, 0});
    receive(msg::GS2U_updatePlayerActivityData{me});
    forgetSent();
  }
  void closeGains() {
    tick(3);
    press("CommonAnim", "BG");
  }

  Player me;  // what the server tells after each answer
};

TEST_F(TaskPage, ABundleIsBoughtAsOftenAsItsLimitAllows) {
  Activity told{.m_type = 3};
  told.m_shop_list = {
      {.m_shopID = 7, .m_buyItem_list = {{herb, 2, 1, 1, 30, {1, 5}}, {egg, 1, 1, 1, 90, {}}}}};
  // One of five is bought, so four are left, but 100 coins at 30 each pay only three. The 90 of
  // the second item doesn't add to the price.
  opens(told, {.m_shop_list = {{7, {{1}}}}});
  press(page, "Lines/0/Button");
  tick();
  press("PromotionBuyPanel", "Btn_Max");
  EXPECT_EQ(read("PromotionBuyPanel", "Num/Text"), "3") << "that is what the player can pay";
  // The page was opened in time, so the end has to be checked again at the press. Back at noon the
  // same press goes through.
  at(noon + 3600);
  press("PromotionBuyPanel", "Btn_Buy");
  EXPECT_TRUE(sentNothing()) << "it has ended since the window opened";
  at(noon);
  press("PromotionBuyPanel", "Btn_Buy");
  expectAsked({3, Action::buy, 7, 3});
}

TEST_F(TaskPage, DiamondsBuyWhatCostsBoundOnes) {
  // The two purses add up: 30 and 70 make 100, which buys five at 20 each. The limit of nine stays
  // out of the way.
  money(0, 30), money(11, 70);
  Activity told{.m_type = 3};
  told.m_shop_list = {{.m_shopID = 7, .m_buyItem_list = {{herb, 2, 1, 0, 20, {1, 9}}}}};
  opens(told);
  ServerSwitchManager::setSwitch(gate.switchId, false);
  tick(1);
  EXPECT_ANY_THROW(press(page, "Lines/0/Button")) << "it was switched off while it shows";
  ServerSwitchManager::setSwitch(gate.switchId, true);
  tick(1);
  press(page, "Lines/0/Button");
  tick();
  press("PromotionBuyPanel", "Btn_Max");
  EXPECT_EQ(read("PromotionBuyPanel", "Num/Text"), "5");
}

TEST_F(TaskPage, ClaimedLoginsCountNoMore) {
  Activity told{.m_type = 12};
  told.m_activityList = {{.m_id = 1, .m_condition_list = {{5, 100}}}};
  // Two claims of 100 each are taken from the 250 logged, which leaves 50 towards the next one.
  opens(told, {.m_commit_list = {{5, 250}}, .m_reached_list = {{1, 2}}});
  EXPECT_EQ(read(page, "Lines/0/Progress"), "50/100");
}

TEST_F(TaskPage, EachActivityBeginsAtTheTopOfItsList) {
  Activity told{.m_id = 3, .m_type = 12, .m_endTime = noon + 3600};
  // Far more entries than fit on the screen, so the first line has no node once the list is
  // scrolled to its end.
  for (int64_t i = 1; i <= 300; ++i)
    told.m_activityList.push_back({.m_id = i, .m_condition_list = {{5, 100}}});
  Activity other = told;
  other.m_id = 4;
  receive(msg::GS2U_sendActivityBaseListEx{0, {told, other}});
  PromotionListPanel.Open(3);
  const Node lines = headless::findScreen(page).child("Lines");
  lines.scrollTo(1);
  // New counts for the same activity redraw the lines but keep the place. Only opening another
  // activity goes back to the top.
  receive(msg::GS2U_updatePlayerActivityData{{.m_id = 3}});
  EXPECT_FALSE(lines.hasChild("0")) << "the player reads on";
  PromotionListPanel.Open(4);
  EXPECT_TRUE(lines.hasChild("0"));
}

TEST_F(TaskPage, AnExchangeStaysWhereItIsWhileThePlayerLooks) {
  Activity told{.m_type = 4};
  told.m_exchange_list = {
      {.m_changeID = 5, .m_limit = {1, 1}, .m_cost_list = {{herb, 2}}, .m_get_list = {{egg, 1}}},
      {.m_changeID = 6, .m_cost_list = {{herb, 1}}, .m_get_list = {{egg, 4}}}};
  opens(told);
  EXPECT_THROW(press(page, "Lines/0/Button"), std::exception) << "there are no herbs";
  // No message takes herbs away later, so the bag still holds four for the second exchange, whose
  // maximum is therefore four.
  own(herb, 4);
  tick(1);
  press(page, "Lines/0/Button");
  tick();
  press("PromotionExchangePanel", "Btn_Buy");
  // The single allowed exchange is used up now. It still keeps its line, so a second press can't
  // hit something that has just moved there.
  me.m_change_list = {{5, 1, 1}};
  expectAsked({3, Action::exchange, 5, 1});
  closeGains();
  press(page, "Lines/1/Button");
  tick();
  press("PromotionExchangePanel", "Btn_Max");
  press("PromotionExchangePanel", "Btn_Buy");
  expectAsked({3, Action::exchange, 6, 4});
  closeGains();

  // Only a fresh opening sorts the lines again: the finished exchange gives way, and the first
  // line is now exchange 6.
  PromotionListPanel.Close();
  PromotionListPanel.Open(3);
  press(page, "Lines/0/Button");
  tick();
  press("PromotionExchangePanel", "Btn_Buy");
  expectAsked({3, Action::exchange, 6, 1});
}

TEST_F(TaskPage, WhatIsBoughtShows) {
  Activity told{.m_type = 11};
  // Both goods have the id 7, and only the shop id, the last number of the request, tells them
  // apart. 100 coins buy three at 30, which makes six herbs; the eggs would show 27.
  told.m_dcs_shop = {
      {.m_shop_id = 1, .m_goods_id = 7, .m_item = {egg, 9, 1}},
      {.m_shop_id = 2, .m_goods_id = 7, .m_item = {herb, 2, 1}, .m_price = {1, 30}}};
  opens(told);
  press(page, "Lines/1/Button");
  tick();
  press("PromotionBuyPanel", "Btn_Max");
  press("PromotionBuyPanel", "Btn_Buy");
  expectAsked({3, Action::buy, 7, 3, 2});
  tick(3);
  EXPECT_EQ(read("CommonAnim", "0/Cell/UIItem/Count"), "6");
}

TEST_F(TaskPage, WhatWasToldWhileItWasHiddenShowsAtOnce) {
  Activity told{.m_id = 3, .m_type = 3, .m_endTime = noon + 3600};
  auto costs = [&](int64_t price) {
    told.m_shop_list = {{.m_shopID = 7, .m_buyItem_list = {{herb, 2, 1, 1, price, {1, 5}}}}};
    receive(msg::GS2U_sendActivityBaseListEx{0, {told}});
  };
  costs(30);
  PromotionListPanel.Open(3);
  detours::cover(0);
  // The price changes while the page is covered. No tick follows the uncovering, so the page has
  // to show the new one at once.
  costs(90);
  detours::uncover();
  EXPECT_NE(read(page, "Lines/0/Costs/UIItem/Count").find("90"), std::string::npos);
}

TEST_F(TaskPage, ADayOfTheHolidayIsPaidAndMayBePaidOnceMore) {
  Activity told{.m_type = 13, .m_pay_list = {{1}, {2}}};
  opens(told, {.m_holiday_pay_list = {{1, false, 1, 0}, {2, true, 2, 3}}});
  press(page, "Lines/1/Button");
  expectAsked({3, Action::claim, 1, 1});
  press(page, "Lines/0/More");
  expectAsked({3, Action::makeUp, 2, 1});
}

TEST_F(TaskPage, TheCatsNextDrawIsPaidOnceItsPriceShows) {
  money(11, 900);
  opens({.m_type = 117, .m_lucky_cat = {{1, 100}, {2, 300}}}, {.m_lucky_cat_times = {1}});
  press(page, "Buttons/0");
  forgetSent();
  // The good answer comes without new counts, so the button still has the old price and a press
  // must do nothing.
  receive(msg::GS2U_activityActionRet{{3, Action::draw, 1, 1}, 0});
  forgetSent();
  press(page, "Buttons/0");
  EXPECT_TRUE(sentNothing()) << "the button still shows the first price";
  me.m_lucky_cat_times.m_key = 2;
  receive(msg::GS2U_updatePlayerActivityData{me});
  // The price has only just changed, and a quick further tap would pay 300 where the player read
  // 100. It is swallowed, and the next deliberate press draws.
  tapAgain(page, "Buttons/0");
  EXPECT_TRUE(sentNothing()) << "nobody has read the second one yet";
  press(page, "Buttons/0");
  expectAsked({3, Action::draw, 2, 1});
}

TEST_F(TaskPage, WithoutATicketNothingIsClaimed) {
  Activity told{
      .m_type = 10, .m_startTime = noon, .m_activityList = {{.m_id = 4, .m_condition_list = {{5, 1, 0}}}}};
  told.m_ticket_list = {{.m_limit_timestamp = 60, .m_type = 1, .m_price = 80}};
  Player player{.m_commit_list = {{5, 1}}};
  opens(told, player);
  // The condition is met, as one of one is reached, so it is the ticket alone that keeps the
  // button from working.
  EXPECT_THROW(press(page, "Lines/0/Button"), std::exception);
  press(page, "Buttons/0");
  expectAsked({3, Action::buy, 0, 1});
  // The same activity is told again with the ticket in the record, and the claim that failed
  // before is sent.
  player.m_ticket_list = {{true}};
  opens(told, player);
  press(page, "Lines/0/Button");
  expectAsked({3, Action::claim, 4, 1});
}

}  // namespace
