/*
 * Covers activity types whose pages have rules of their own, from funds to treasures. A test hands
 * dot a player state directly, while the open page knows just what show or tell has brought, so a
 * changed state has to be told before the page can act on it. What asks returns starts with the
 * action and its target: 1 takes a reward, 2 buys, and 4 refreshes a store or turns a wheel.
 * Answers from the server are fed in before the next request.
 */
#include "core/Module.h"
#include "headless/Platform.h"
#include "schema/treasure.h"
#include "shared/player/DayMarks.h"
#include "tests/features/promotions/Activities.h"
#include "tests/tapAgain.h"

// Stands in for a module that the host brings along.
namespace DragonKnightManager {
static bool IsShowRedPoint() { return true; }
}  // namespace DragonKnightManager
// This makes the module known by name but doesn't load it: the dot stays empty until the test
// calls LoadScript with the same name.
MODULE("tests/DragonKnights", DragonKnightManager, IsShowRedPoint)

// Activities that have a page of their own.
namespace {

struct Kinds : Activities {
  Kinds() {
    text("YuyanNewDesc13", "Take");
    text("JiJin23", "Taken");
    text("MonthCard_Buy", "Buy");
  }
};

TEST_F(Kinds, AFundIsBoughtUntilItsSaleEndsAndGivesBackAfterwards) {
  Activity fund{.m_id = 3, .m_type = 104, .m_endTime = noon + 10, .m_showEndTime = noon + 500};
  // The first list holds each fund with the recharge it needs, the second its price and what it
  // gives back. Fund 4 is missing from the second and so can't be bought.
  fund.m_salesFunds = {{{1, 600}, {2, 700}, {3, 100}, {4, 90}}, {{1, 30, 90}, {2, 40, 99}, {3, 50, 120}}};
  Player me{.m_id = 3, .m_recharge = 600, .m_funds_list = {{3, 1, 0, 0}}};
  show(fund, me);
  EXPECT_EQ(column("PromotionNew_Fund", "Lines", "Button"), "Buy|Buy|Take|Buy");
  EXPECT_EQ(dot(fund, me), "red");
  EXPECT_EQ(dot(fund, {.m_id = 3, .m_recharge = 600}), "new") << "it is only for sale";
  // Exactly the price of fund 1, so that funds 2 and 4 are refused for other reasons than money.
  money(11, 30);
  forgetSent();
  EXPECT_ANY_THROW(press("PromotionNew_Fund", "Lines/1/Button")) << "700 weren't recharged";
  EXPECT_ANY_THROW(press("PromotionNew_Fund", "Lines/3/Button")) << "it has no price";
  press("PromotionNew_Fund", "Lines/0/Button");
  EXPECT_EQ(asks(), "2 1 1 0");
  receive(msg::GS2U_activityActionRet{{3, 2, 1, 1}, 0});
  // The state told here still lacks fund 1, so its row remains unbought, and the press after the
  // sale fails because of the time.
  tell(me);
  forgetSent();

  at(noon + 11);
  tick(1);
  EXPECT_ANY_THROW(press("PromotionNew_Fund", "Lines/0/Button"));
  press("PromotionNew_Fund", "Lines/2/Button");
  EXPECT_EQ(asks(), "1 3 1 0");
  EXPECT_FALSE(ActivityKind::of(104).rows(fund, me).empty());
  // Rows stay until m_showEndTime, long after the sale: at noon + 11 they are still there, at noon
  // + 501 they are gone.
  at(noon + 501);
  EXPECT_TRUE(ActivityKind::of(104).rows(fund, me).empty());
}

TEST_F(Kinds, DragonKnightsTellTheirDotUntilTheEnd) {
  const Activity told{.m_id = 3, .m_type = 122, .m_endTime = noon + 10};
  EXPECT_EQ(dot(told, {}), "") << "nobody has brought them along";
  LoadScript("tests/DragonKnights");
  EXPECT_EQ(dot(told, {}), "red");
  at(noon + 11);
  EXPECT_EQ(dot(told, {}), "");
}

TEST_F(Kinds, PointsAreExchangedForTheRewardsOfTheirList) {
  Activity told{.m_id = 3, .m_type = 112, .m_endTime = noon + 10};
  // This list names 7 and 5, in the order of the rows, and leaves out 6. With 79 points 6 would be
  // within reach, yet it never lights the dot.
  told.m_resPoint_list = {{{7, 5}}};
  told.m_activityList = {
      {.m_id = 5, .m_condition_list = {{1, 80}}},
      {.m_id = 6, .m_condition_list = {{1, 1}}},
      {.m_id = 7, .m_condition_list = {{1, 30}}}};
  Player me{.m_id = 3, .m_commit_list = {{1, 79}}};
  EXPECT_EQ(dot(told, {}), "new");
  EXPECT_EQ(dot(told, me), "red");
  show(told, me);
  press("PromotionNew_ExchangeScore", "Lines/0/Button");
  EXPECT_EQ(asks(), "1 7 1 0");
  me.m_reached_list = {{7, 1}};
  EXPECT_EQ(dot(told, me), "");
  // Reward 7 is taken, so the red comes from reward 5, which needs exactly 80.
  me.m_commit_list = {{1, 80}};
  EXPECT_EQ(dot(told, me), "red");
}

TEST_F(Kinds, AStoreIsRedForNewGoodsAndForBargainsUntilThePlayerHasLooked) {
  Activity told{.m_id = 3, .m_type = 114, .m_endTime = noon + 9000, .m_m_shop_list = {{4, 600}}};
  Player me{.m_id = 3};
  EXPECT_EQ(dot(told, me), "") << "the server hasn't told of its goods";
  // Shop 5 isn't part of this activity, so its turns must not be mixed up with those of shop 4.
  me.m_player_mystery = {
      {.m_shop_id = 5, .m_cur_turns = 8}, {.m_shop_id = 4, .m_auto_refresh_time = noon, .m_cur_turns = 2}};
  me.m_player_mystery[1].m_goods_list = {
      {1, {1100300, 1, 0}, {11, 5}, true, 0}, {2, {1100301, 1, 0}, {11, 7}, false, 1}};
  EXPECT_EQ(dot(told, me), "red");
  show(told, me);
  EXPECT_EQ(dot(told, me), "");
  at(noon + 600);
  EXPECT_EQ(dot(told, me), "");
  // The 600 seconds of shop 4 have to be over completely: at noon + 600 there is no free refresh
  // yet, one second later there is.
  at(noon + 601);
  EXPECT_EQ(dot(told, me), "red") << "others can be had for nothing";
  tick(1);
  press("PromotionNew_MysteryStore", "Buttons/0");
  EXPECT_EQ(asks(), "4 4 1 0");
  receive(msg::GS2U_activityActionRet{{3, 4, 4, 1}, 0});

  // A higher turn means new goods. The dot is red for them until the open page has been told.
  me.m_player_mystery[1].m_cur_turns = 3;
  me.m_player_mystery[1].m_auto_refresh_time = noon + 601;
  EXPECT_EQ(dot(told, me), "red");
  tell(me);
  EXPECT_EQ(dot(told, me), "") << "the player sees them already";

  money(11, 7);
  forgetSent();
  EXPECT_ANY_THROW(press("PromotionNew_MysteryStore", "Lines/0/Button")) << "it is sold";
  // Goods 3 takes the place of goods 2 in the same row, so a tap meant for the old offer must not
  // buy the new one. Its price of 6 is within the 7 that the player has, so money isn't what stops
  // it.
  me.m_player_mystery[1].m_goods_list[1] = {3, {1100300, 1, 0}, {11, 6}, false, 0};
  tell(me);
  tick();
  tapAgain("PromotionNew_MysteryStore", "Lines/1/Button");
  EXPECT_TRUE(sentNothing()) << "it offers something else by now";
  press("PromotionNew_MysteryStore", "Lines/1/Button");
  EXPECT_EQ(asks(), "2 3 1 0");
}

TEST_F(Kinds, WheelsTurnForWhatWasRecharged) {
  Activity ladder{.m_id = 3, .m_type = 128, .m_wheel_luck_one = {{100}, {300}, {600}}};
  // 300 reaches two of the three steps, and one turn is used, so one is left.
  Player me{.m_id = 3, .m_recharge = 300, .m_player_wheel_luck_one = 1};
  EXPECT_EQ(dot(ladder, me), "red");
  me.m_player_wheel_luck_one = 2;
  EXPECT_EQ(dot(ladder, me), "");

  Activity amount{.m_id = 3, .m_type = 129, .m_wheel_luck_two = {100, 5}};
  amount.m_luck_prizes = {{1, {1100300, 9}}, {4, {1100301, 2}}};
  // 1000 / 100 would give 10 turns, but the second value caps them at 5. With 3 used, 2 are left.
  me = {.m_id = 3, .m_recharge = 1000, .m_player_wheel_luck_two = {3}};
  show(amount, me);
  EXPECT_EQ(column("PromotionNew_GoodLuckRotary", "Prizes", "Item/UIItem/Count"), "9|2");
  press("PromotionNew_GoodLuckRotary", "Buttons/1");
  EXPECT_EQ(asks(), "4 0 2 0") << "all that are left";
  // The same prize drawn twice stays two entries in the result and isn't added up.
  receive(msg::GS2U_activityActionRet{{3, 4, 0, 2}, 0, {{4, {1100301, 2}}, {4, {1100301, 2}}}});
  tick();
  EXPECT_EQ(column("GoodLuckRotaryOneKeyPanel", "Prizes", "Item/UIItem/Count"), "2|2");
  press("GoodLuckRotaryOneKeyPanel", "Btn_Quit");
  me.m_player_wheel_luck_two.m_key = 4;
  tell(me);
  EXPECT_EQ(dot(amount, me), "red");
  press("PromotionNew_GoodLuckRotary", "Buttons/0");
  EXPECT_EQ(asks(), "4 0 1 0");
  me.m_player_wheel_luck_two.m_key = 5;
  EXPECT_EQ(dot(amount, me), "") << "no more than five";
  // An amount of 0 for a turn gives no turns and must not end in a division by zero.
  amount.m_wheel_luck_two = {0, 5};
  EXPECT_EQ(dot(amount, {.m_id = 3, .m_recharge = 9}), "");
}

TEST_F(Kinds, AVersionsRewardNeedsThatVersion) {
  auto isDue = [](std::string installed, std::string wanted, int64_t needsIt = 1) {
    headless::platform().versionName = std::move(installed);
    Activity told{.m_id = 3, .m_type = 123, .m_change_package = {6, needsIt, std::move(wanted)}};
    return dot(told, {.m_id = 3}) == "red";
  };
  // Marks the page as seen today, so that red in the checks below speaks for the version.
  ServerValueManager::markToday("PromotionNew_ChangeVersion3");
  // Versions are compared part by part as numbers, so 10 is above 9, and a missing part counts as
  // 0. An empty wanted version is never due, and with needsIt at 0 the version doesn't matter.
  EXPECT_TRUE(isDue("1.10", "1.9"));
  EXPECT_TRUE(isDue("1.2", "1.2.0"));
  EXPECT_FALSE(isDue("1.2", "1.2.1"));
  EXPECT_TRUE(isDue("2.4", "2.3.9"));
  EXPECT_FALSE(isDue("2.4", ""));
  EXPECT_TRUE(isDue("2.4", "3", 0));
  Activity told{.m_id = 3, .m_type = 123, .m_change_package = {6}};
  EXPECT_EQ(dot(told, {.m_id = 3, .m_change_package = {6}}), "new") << "it is taken";
}

TEST_F(Kinds, TreasuresAreChosenAndThenDrawn) {
  constexpr std::string_view page = "DragonSecretTreasurePanel";
  Activity told{.m_id = 3, .m_type = 124};
  auto& terms = told.m_dragon_treasure;
  for (int64_t id = 1; id <= 17; ++id) terms.m_rewards.push_back({id, {1100300, id, 0}});
  // The last value is the number of draws needed: reward 1 comes at 15 draws, reward 2 at 16. The
  // equipment below has the number 1 as well and belongs to the same claim.
  terms.m_timesItem = {{2, 1, 1100301, 0, 3, 16}, {1, 2, 11, 0, 50, 15}};
  terms.m_timesEq = {{1, 1100302, 5, 2, 1, 1, 15}};
  Player me{.m_id = 3};
  show(told, me);
  press(page, "Buttons/0");
  tick();
  for (int64_t place = 0; place < 17; ++place)
    if (place != 3) press("PromotionSelectPanel", str("Awards/", place, "/Btn_Choose"));
  press("PromotionSelectPanel", "Btn_Sure");
  const auto chosen = sent<msg::U2GS_chooseTreasures>().m_select_ids;
  EXPECT_EQ(chosen.size(), 16);
  EXPECT_FALSE(contains(chosen, 4));
  press(page, "Buttons/0");
  tick();
  // The panel was opened a second time, and the answer has to close it, since the choice can no
  // longer be changed.
  receive(msg::GS2U_chooseTreasuresRet{.m_id = 3});
  EXPECT_FALSE(isOpen("PromotionSelectPanel")) << "that is settled";

  auto& mine = me.m_player_treasure;
  mine.m_select_ids = chosen;
  for (int64_t draw = 0; draw < 14; ++draw) mine.m_draw_ids.push_back(chosen[draw]);
  EXPECT_EQ(dot(told, me), "new");
  mine.m_draw_ids.push_back(chosen[14]);
  EXPECT_EQ(dot(told, me), "red") << "15 draws are reached";
  tell(me);
  // The 16 chosen treasures fill rows 0 to 15, so row 16 is the first reward for draws. It is
  // number 1, although number 2 comes first in the server's list.
  press(page, "Lines/16/Button");
  EXPECT_EQ(asks(), "1 1 1 0");
  mine.m_times_rewards = {1};
  EXPECT_EQ(dot(told, me), "new");
}

}  // namespace
