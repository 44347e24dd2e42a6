/*
 * Runs a battle pass season against the manager and its panels, with the test in the role of the
 * server. The fixture keeps two records, the season and the player's progress; a test changes them
 * and sends them with begins, or with tells where only the progress is new. Prices, claim marks,
 * the red dot, the store and the tasks are then checked against what was told. Requests are read
 * back with sent, and payments in money show up as headless announcements. Time is set by hand,
 * because whether the season is open depends on it.
 */
#include "features/passes/BattlePassManager.h"

#include "core/timer.h"
#include "features/passes/BattlePassManagerPrivate.h"
#include "headless/Clock.h"
#include "headless/HostAnnouncements.h"
#include "headless/Networker.h"
#include "schema/PromotionCenterManager.h"
#include "schema/ServerSwitchManager.h"
#include "screens/detours.h"
#include "tests/Game.h"

using namespace BattlePassManager;

namespace {

// The season is told with these bounds, and both seconds belong to it: it is open at start and at
// end, closed one second before and after.
constexpr int64_t start = 1767225600, end = start + 5000, id = 7;

msg::BadgeItem item(int64_t itemId, int64_t row, int64_t count, int64_t bind = 0, int64_t sort = 0) {
  return {
      .m_type = 1,
      .m_item_id = itemId,
      .m_rank_lv = row,
      .m_is_bind = bind,
      .m_number = count,
      .m_sort = sort};
}
// Leaves m_type at its default, which marks the id as a currency and not an item.
msg::BadgeItem currency(int64_t type, int64_t row, int64_t count) {
  return {.m_item_id = type, .m_rank_lv = row, .m_number = count};
}

// Five levels of 100 experience give item 5 for free and currency 1 to the first tier, in amounts
// that grow with the level. The player is at level 3 with 240 experience and has claimed level 1.
struct Pass : InGame {
  Pass() {
    table("Item", "ID Name Character\n5 Herb 2\n6 Egg 4\n1001 Coins 2\n1028 Tokens 3\n1011 Diamonds 4\n");
    for (int64_t number = 1; number <= 54; ++number) text(str("YYHD_bp", number), str("t", number));
    text("YYHD_bp2", "");
    text("Currency_type", "$");
    receive(msg::GS2U_ActivityOpenList{{{12}}});
    opens({86});
    forgetSent();
    at(start + 10);
    for (int64_t number = 1; number <= 5; ++number)
      season.m_glory_badge.m_reward_list.push_back(
          {.m_level = number,
           .m_exp = 100,
           .m_item_reward = {item(5, freeRow, number), currency(1, firstPaid, 10 * number)}});
    // Experience is sold in units of 50, at 10 of currency 11 for a unit.
    season.m_glory_badge.m_buyexp = {50, 11, 10};
    season.m_glory_badge.m_consume_list = {{.m_recharge_coin = "BPCODE2"}};
    player = {.m_battle_lv = 3, .m_curr_exp = 240, .m_reward_lv = 1};
  }
  // Sets the server time and the headless clock together, so that they can't drift apart within a
  // test.
  void at(int64_t time) {
    timer::set_cur_ser_time(double(time));
    headless::clock::set(double(time));
  }
  // Tells the season first and the progress after it, since the progress belongs to an activity
  // id.
  void begins() {
    receive(msg::GS2U_sendActivityBaseList{.m_activity_list = {season}});
    tells();
  }
  void tells() {
    msg::GS2U_updatePlayerActivityData news;
    news.m_id = id, news.m_player_glory_badge = player;
    receive(news);
  }
  // One letter per level for a column of rewards; a dash means that neither the button nor the
  // claimed mark is seen. For the fixture's player the free column reads Ccc--.
  std::string marks(std::string_view place) {  // c: can be claimed, C: was claimed
    std::string all;
    for (int64_t level = 0; level < lastLevel(); ++level) {
      const std::string at = str("Levels/", level, "/", place);
      all += sees("BattlePassRewardPanel", at + "/Btn_Claim") ? 'c'
             : sees("BattlePassRewardPanel", at + "/Claimed") ? 'C'
                                                              : '-';
    }
    return all;
  }

  msg::ActivityBaseRecord season{.m_id = id, .m_type = 16, .m_startTime = start, .m_endTime = end};
  msg::PlayerGloryBadge player;
};

TEST_F(Pass, IsOpenAsLongAsItsSeasonLasts) {
  EXPECT_FALSE(BattlePassManager::isOpen());
  askForProgress();
  forgetSent();
  begins();
  for (auto [time, open] : {std::pair{start - 1, false}, {start, true}, {end, true}, {end + 1, false}}) {
    at(time);
    EXPECT_EQ(BattlePassManager::isOpen(), open) << time - start;
  }
  openScreen(store);
  EXPECT_FALSE(isOpen("BattlePassMainPanel"));
  // Opening the screen after the end shows nothing but asks the server what is on now.
  sent<msg::U2GS_getActivityPlayerInfo>();  // a new season may have begun
  at(start);
  season.m_glory_badge.m_reward_list = {};
  begins();
  EXPECT_FALSE(BattlePassManager::isOpen()) << "without levels there is none";
}

TEST_F(Pass, TheSeasonThatRunsStaysWhereOthersAreTold) {
  auto other = [this](int64_t otherId, int64_t from, int64_t until) {
    auto told = season;
    told.m_id = otherId, told.m_startTime = from, told.m_endTime = until;
    return told;
  };
  // The running season is surrounded by a later one and a past one. Neither the last in the list
  // nor the lowest id may win; the time decides.
  receive(msg::GS2U_sendActivityBaseList{
      .m_activity_list = {season, other(8, end + 100, end + 200), other(6, start - 200, start - 100)}});
  tells();
  openScreen();
  press("BattlePassRewardPanel", "Levels/2/Free/Btn_Claim");
  EXPECT_EQ(sent<msg::U2GS_GloryBadgeLevelReq>().m_ac_id, id);
  at(end + 50);
  EXPECT_FALSE(BattlePassManager::isOpen());
  at(end + 100);
  EXPECT_TRUE(BattlePassManager::isOpen()) << "the next one";
}

TEST_F(Pass, WhatWasPaidForCanBeClaimed) {
  begins();
  openScreen();
  EXPECT_EQ(marks("Free"), "Ccc--");
  EXPECT_EQ(marks("First"), "-----");
  // m_reward_lv counts for both columns: with 2 claimed, the first two paid rewards also read as
  // claimed.
  player.m_rank_lv = player.m_is_advance = 1;
  player.m_reward_lv = 2;
  tells();
  EXPECT_EQ(marks("First"), "CCc--");
  press("BattlePassRewardPanel", "Levels/2/First/Btn_Claim");
  // The first press is still unanswered, so this one must not send a second claim. The logic_error
  // below is how sent reports that nothing is left.
  press("BattlePassRewardPanel", "Levels/2/Free/Btn_Claim");
  EXPECT_EQ(sent<msg::U2GS_GloryBadgeLevelReq>(), (msg::U2GS_GloryBadgeLevelReq{id, 3}));
  EXPECT_THROW(sent<msg::U2GS_GloryBadgeLevelReq>(), std::logic_error);
  receive(msg::GS2U_GloryBadgeLevelReq{});
  EXPECT_EQ(sent<msg::U2GS_getPlayerActivityData>().m_id, id);

  season.m_glory_badge.m_consume_list.push_back(
      {.m_type = 1, .m_coin_id = 11, .m_coin_num = 70, .m_recharge_coin = "0"});
  // Only level 2 gets a reward for the second tier, so in that column there is one letter at most.
  season.m_glory_badge.m_reward_list[1].m_item_reward.push_back(item(6, secondPaid, 1));
  // A rank of 2 is the second tier without the first. The first column stays shut and the tier can
  // still be bought.
  player = {.m_battle_lv = 3, .m_rank_lv = 2};
  begins();
  EXPECT_EQ(marks("Free"), "ccc--");
  EXPECT_EQ(marks("First"), "-----") << "the second tier alone";
  EXPECT_EQ(marks("Second"), "-c---");
  EXPECT_TRUE(sees("BattlePassRewardPanel", "Btn_Raise"));
}

TEST_F(Pass, ItsDotMeansSomethingToClaim) {
  // Level 4 loses its free reward here, so only a paying player finds something on it.
  season.m_glory_badge.m_reward_list[3].m_item_reward = {currency(1, firstPaid, 7)};
  begins();
  EXPECT_TRUE(levelRewardWaits());
  player.m_reward_lv = 3;
  player.m_battle_lv = 4;
  tells();
  EXPECT_FALSE(levelRewardWaits()) << "the fourth level gives something only to those who pay";
  player.m_rank_lv = 1;
  tells();
  EXPECT_TRUE(levelRewardWaits());
  // For a level listed twice the later entry holds, and this one has no rewards.
  season.m_glory_badge.m_reward_list.push_back({.m_level = 4});
  begins();
  EXPECT_FALSE(levelRewardWaits()) << "the level is listed once more, and gives nothing now";
  // With a battle level of 0 the player isn't in the season, so even free rewards are out of
  // reach.
  player = {};
  tells();
  EXPECT_FALSE(levelRewardWaits()) << "the player takes no part";
  openScreen();
  EXPECT_EQ(marks("Free"), "-----") << "so nothing can be claimed";
}

TEST_F(Pass, LevelsAreSoldByTheirExperience) {
  begins();
  EXPECT_EQ(priceOfLevels(player, 1), (Cost{1011, 20}));  // 60 experience are two units
  // Experience counts over the whole season: level 4 begins at 300 and level 5 at 400. From 240 to
  // 400 are 160, which takes four units of 50, so 40.
  EXPECT_EQ(priceOfLevels(player, 2), (Cost{1011, 40}));
  EXPECT_EQ(priceOfLevels(player, 3), std::nullopt) << "there are only five";
  money(11, 39);
  openScreen();
  press("BattlePassRewardPanel", "Level/Btn_BuyLevels");
  press("BattlePassBuyLvPanel", "AddButton");
  // These are the free rewards of levels 4 and 5, one for each level bought. Paid ones don't show,
  // since the player has no tier.
  EXPECT_EQ(column("BattlePassBuyLvPanel", "Items", "Count"), "4|5");
  press("BattlePassBuyLvPanel", "Btn_Buy");
  EXPECT_EQ(floatTexts(), "t35");
  EXPECT_TRUE(sentNothing());
  tick();
  back();
  money(11, 40);
  press("BattlePassBuyLvPanel", "Btn_Buy");
  EXPECT_EQ(sent<msg::U2GS_BuyGloryBadgeLvReq>(), (msg::U2GS_BuyGloryBadgeLvReq{id, 2}));
  tick();
  press("BattlePassRewardPanel", "Level/Btn_BuyLevels");
  press("BattlePassBuyLvPanel", "Btn_Buy");
  EXPECT_TRUE(isOpen("BattlePassBuyLvPanel")) << "the first purchase isn't through yet";
  // The panel opens with one level again, not with the two chosen before.
  EXPECT_NE(read("BattlePassBuyLvPanel", "Btn_Buy").find("20"), std::string::npos);
  receive(msg::GS2U_BuyGloryBadgeLvRet{});
  EXPECT_TRUE(headless::net::isWaiting()) << "until the new state is there";
  // Only 10 experience are missing now, so one unit is enough and the price falls to 10.
  player.m_curr_exp = 290;
  tells();
  EXPECT_NE(read("BattlePassBuyLvPanel", "Btn_Buy").find("10"), std::string::npos) << "less is missing now";
  back();
  player.m_battle_lv = 5;
  tells();
  EXPECT_EQ(read("BattlePassRewardPanel", "Level/Progress"), "t52");
  floatTexts();
  press("BattlePassRewardPanel", "Level/Btn_BuyLevels");
  EXPECT_EQ(floatTexts(), "t52");
  EXPECT_FALSE(isOpen("BattlePassBuyLvPanel"));

  player.m_battle_lv = 3;
  tells();
  press("BattlePassRewardPanel", "Level/Btn_BuyLevels");
  // Units of no size can't be sold. The panel is open while this arrives and has to drop its
  // button.
  season.m_glory_badge.m_buyexp = {0, 11, 10};
  begins();
  EXPECT_EQ(priceOfLevels(player, 1), std::nullopt);
  EXPECT_FALSE(sees("BattlePassBuyLvPanel", "Btn_Buy")) << "they are no longer sold";
}

TEST_F(Pass, WhoeverComesFurtherWhileAskedToPayIsAskedAnew) {
  // There are no bound diamonds in the purse, only 200 of currency 11, so the player is asked
  // before those are spent.
  season.m_glory_badge.m_buyexp = {50, 0, 10};  // bound diamonds
  season.m_glory_badge.m_reward_list[3].m_exp = 500;
  begins();
  money(11, 200);
  openScreen();
  press("BattlePassRewardPanel", "Level/Btn_BuyLevels");
  press("BattlePassBuyLvPanel", "Btn_Buy");
  auto agree = [this] {
    tick();
    press("NewConfirm", "Buttons/1");
  };
  tick();
  // The question named 20, for 60 missing experience. From level 4 on 500 are missing, ten units
  // for 100, so the old consent no longer counts and the question comes again.
  player.m_battle_lv = 4;
  player.m_curr_exp = 300;
  tells();
  agree();
  EXPECT_TRUE(sentNothing()) << "the next level costs five times as much";
  agree();
  EXPECT_EQ(sent<msg::U2GS_BuyGloryBadgeLvReq>().m_level_num, 1);
}

TEST_F(Pass, TiersAreSoldForMoneyOrDiamonds) {
  // m_type counts the tiers from 0, while requests and replies count them from 1. The first tier
  // costs 70 of currency 11, the second is paid with money.
  season.m_glory_badge.m_consume_list = {
      {.m_coin_id = 11, .m_coin_num = 70, .m_recharge_coin = "0"},
      {.m_type = 1, .m_recharge_coin = "BPCODE2"}};
  season.m_glory_badge.m_icon_item = {item(5, firstPaid, 8), item(6, secondPaid, 9), item(5, freeRow, 3)};
  begins();
  money(11, 70);
  openScreen();
  press("BattlePassRewardPanel", "Btn_Raise");
  // Of the three preview items only the one for the second tier's row belongs here.
  EXPECT_EQ(column("BattlePassBuyPanel", "Second/Items", "Count"), "9");
  EXPECT_EQ(read("BattlePassBuyPanel", "Second/Price"), "$12");
  press("BattlePassBuyPanel", "Second/Btn_Buy");
  EXPECT_EQ(headless::announcements().back().text, "A phone would ask you to pay 12 (181227)");
  press("BattlePassBuyPanel", "First/Btn_Buy");
  EXPECT_EQ(sent<msg::U2GS_UpGloryBadgeReq>(), (msg::U2GS_UpGloryBadgeReq{id, 1}));
  receive(msg::GS2U_UpGloryBadgeRet{.m_ac_id = id + 1, .m_type = 1});
  EXPECT_TRUE(isOpen("BattlePassBuyPanel")) << "that is another season";
  receive(msg::GS2U_UpGloryBadgeRet{.m_ac_id = id, .m_err_code = 9});
  EXPECT_TRUE(isOpen("BattlePassBuyPanel"));
  // The answer arrives while the panels are covered. Once they are uncovered the bought panel must
  // not come back.
  detours::cover(0);
  receive(msg::GS2U_UpGloryBadgeRet{.m_ac_id = id, .m_type = 1});
  detours::uncover();
  EXPECT_FALSE(isOpen("BattlePassBuyPanel"));
  sent<msg::U2GS_getPlayerActivityData>();
  // This is the second tier alone, so the offer of the first has to stay.
  player.m_rank_lv = 2;
  tells();
  press("BattlePassRewardPanel", "Btn_Raise");
  EXPECT_TRUE(sees("BattlePassBuyPanel", "Second/Bought"));
  EXPECT_TRUE(sees("BattlePassBuyPanel", "First/Btn_Buy")) << "it can still be bought";
  back();
  season.m_glory_badge.m_consume_list[0].m_coin_num = 0;
  begins();
  press("BattlePassRewardPanel", "Btn_Raise");
  EXPECT_FALSE(sees("BattlePassBuyPanel", "First/Btn_Buy")) << "no price has been told";
}

TEST_F(Pass, WhoeverIsAskedToPayOnceMorePaysForTheSameSeasonAndOnce) {
  begins();
  // Buys the first tier, tries again so that the question appears, lets the given change happen
  // and only then agrees. Returns whether a payment was started after that. The announcements are
  // cleared first, or the one from the first purchase would count.
  const auto paysAgain = [this](auto changes) {
    buyTier(1, {});
    tick(4);
    buyTier(1, {});
    tick();
    changes();
    headless::announcements().clear();
    press("NewConfirm", "OK");
    tick(4);
    return std::ranges::any_of(
        headless::announcements(), [](const auto& asked) { return asked.text.starts_with("A phone"); });
  };
  EXPECT_TRUE(paysAgain([] {}));
  EXPECT_FALSE(paysAgain([this] {
    player.m_is_advance = 1;
    tells();
  }));
  // The question was about season 7. Agreeing to it must not pay for season 8.
  EXPECT_FALSE(paysAgain([this] {
    season.m_id += 1;
    begins();
  }));
}

TEST_F(Pass, WhoeverGetsMoneyComesBackToWhatTheyWantedToBuy) {
  season.m_glory_badge.m_consume_list = {{.m_coin_id = 11, .m_coin_num = 70, .m_recharge_coin = "0"}};
  begins();
  int64_t left = 0;
  openScreen(rewards, [&] { ++left; });
  press("BattlePassRewardPanel", "Btn_Raise");
  // Takes the player out of all three panels, as when money has to be fetched elsewhere. This
  // doesn't count as leaving the pass: the callback runs only when the main panel is quit.
  const WayBack way = leavingAll(BattlePassBuyTiersPanel.wayBack());
  way.leave();
  tick();
  EXPECT_FALSE(
      isOpen("BattlePassMainPanel") || isOpen("BattlePassRewardPanel") || isOpen("BattlePassBuyPanel"));
  way.back();
  EXPECT_TRUE(isOpen("BattlePassRewardPanel") && isOpen("BattlePassBuyPanel"));
  back();
  press("BattlePassRewardPanel", "Level/Btn_GetExp");
  EXPECT_TRUE(isOpen("BattlePassTskPanel"));
  EXPECT_EQ(left, 0);
  press("BattlePassMainPanel", "Btn_Quit");
  EXPECT_EQ(left, 1);
}

TEST_F(Pass, TheStoreSellsWhatTheLevelAllows) {
  // The item count equals the goods number, so a column of counts shows the order of the goods. A
  // limit of 0 means that there is none.
  auto goods = [](int64_t number, int64_t sort, int64_t limit, int64_t bought, int64_t level) {
    return msg::BadgeGoods{
        .m_shop_id = 2,
        .m_goods_id = number,
        .m_buy_times = bought,
        .m_limit = {limit > 0, limit},
        .m_buy_condition = {1, level},
        .m_sort = sort,
        .m_item = {5, number, 0},
        .m_price = {28, 3}};
  };
  player.m_shop = {
      goods(11, 1, 4, 4, 0), goods(12, 2, 0, 0, 4), goods(13, 4, 0, 0, 3), goods(14, 3, 9, 2, 0)};
  begins();
  money(28, 1000);
  openScreen(store);
  auto order = [this] { return column("BattlePassStorePanel", "Goods", "Items/UIItem/Count"); };
  // What can be bought comes first, by its sort: 14 with 3, then 13 with 4. Then follows 12,
  // locked until level 4, and last 11, sold out with 4 of 4.
  EXPECT_EQ(order(), "14|13|12|11");
  EXPECT_FALSE(sees("BattlePassStorePanel", "Goods/2/Btn_Buy"));
  EXPECT_TRUE(sees("BattlePassStorePanel", "Goods/2/Lock"));
  EXPECT_FALSE(sees("BattlePassStorePanel", "Goods/3/Btn_Buy"));
  receive(
      msg::GS2U_BuyGloryBadgeGoodsReq{.m_err_code = 5, .m_shop_id = 2, .m_goods_id = 14, .m_buy_times = 9});
  EXPECT_TRUE(sees("BattlePassStorePanel", "Goods/0/Btn_Buy")) << "a refused purchase counts for nothing";

  // Goods 13 have no limit, and one purchase ends at 50 for 150. Of goods 14 two of nine are
  // bought, which leaves 7 for 21. The purse of 1000 holds back neither.
  for (auto [row, most, price] : {std::tuple{1, 50, "150"}, {0, 7, "21"}}) {
    press("BattlePassStorePanel", str("Goods/", row, "/Btn_Buy"));
    tick();
    press("PromotionBuyPanel", "Btn_Max");
    EXPECT_NE(read("PromotionBuyPanel", "Price/Text").find(price), std::string::npos) << most;
    press("PromotionBuyPanel", "Btn_Buy");
    EXPECT_EQ(sent<msg::U2GS_BuyGloryBadgeGoodsReq>().m_buy_times, most);
    // The reply carries the total and not the last amount: for goods 14, 2 and 7 make 9, which is
    // the limit.
    receive(msg::GS2U_BuyGloryBadgeGoodsReq{.m_shop_id = 2, .m_goods_id = row ? 13 : 14, .m_buy_times = 9});
    tick();
  }
  EXPECT_EQ(order(), "14|13|12|11") << "it stays there for now";
  EXPECT_FALSE(sees("BattlePassStorePanel", "Goods/0/Btn_Buy"));
  // The first round sends a purchase and closes the panel. In the second it stays open, because
  // the first is unanswered.
  for (const bool waits : {false, true}) {
    press("BattlePassStorePanel", "Goods/1/Btn_Buy");
    tick();
    press("PromotionBuyPanel", "Btn_Buy");
    tick();
    EXPECT_EQ(isOpen("PromotionBuyPanel"), waits) << "the first purchase isn't through yet";
  }
  receive(msg::GS2U_BuyGloryBadgeGoodsReq{.m_shop_id = 2, .m_goods_id = 13, .m_buy_times = 9});
  receive(msg::GS2U_updatePlayerActivityData{{.m_id = 99}});
  EXPECT_EQ(order(), "13|12|11|14") << "another activity's news bring back nothing that is sold out";
  // Drops the request left from that loop, so that the last check sees only what the press after
  // the end would send.
  forgetSent();
  at(end + 1);
  press("PromotionBuyPanel", "Btn_Buy");
  EXPECT_TRUE(sentNothing()) << "the season is over";
}

TEST_F(Pass, TheBigRewardTellsOfAllThatTheSeasonBrings) {
  season.m_glory_badge.m_reward_list = {
      {.m_level = 1, .m_item_reward = {item(5, freeRow, 90)}},  // replaced by the next one
      {.m_level = 1, .m_item_reward = {item(5, firstPaid, 2, 1, 3), item(5, freeRow, 40)}},
      {.m_level = 2, .m_item_reward = {item(5, secondPaid, 5, 1), item(6, firstPaid, 11)}},
      {.m_level = 3, .m_item_reward = {item(5, firstPaid, 1)}}};
  begins();
  EXPECT_EQ(lastLevel(), 3);
  BattlePassBigRewardPanel.Open();
  EXPECT_EQ(column("BattlePassBigRewardPanel", "Free", "Count"), "40");
  // Both paid tiers are added up: 2 and 5 of the bound item 5 make 7. The single unbound one stays
  // apart.
  EXPECT_EQ(column("BattlePassBigRewardPanel", "Paid", "Count"), "7|11|1");
  press("BattlePassBigRewardPanel", "Btn_Buy");
  EXPECT_TRUE(isOpen("BattlePassBuyPanel"));
}

TEST_F(Pass, OpenTasksStandFirst) {
  auto task = [](int64_t number, int64_t limit, int64_t most) {
    return msg::ActivityEntry{.m_id = number, .m_limit = {limit, most}, .m_coin_List = {{0, number * 10}}};
  };
  // The pair is the kind of limit and its number. Task 7 has none, so it stays open after 500
  // times; task 3 is done after one.
  season.m_activityList = {task(12, 1, 2), task(7, 0, 0), task(3, 2, 1), task(9, 2, 4)};
  season.m_glory_badge.m_dailytask = {3, 12, 99, 7};
  season.m_glory_badge.m_weeklytask = {9};
  begins();
  msg::GS2U_updatePlayerActivityData news;
  news.m_id = id, news.m_player_glory_badge = player, news.m_reached_list = {{3, 1}, {7, 500}, {12, 1}};
  receive(news);
  openScreen(tasks);
  // Task 7 comes before 12, though both lists name 12 first, and the finished 3 goes last. Task 99
  // has no entry in the season and is left out.
  EXPECT_EQ(column("BattlePassTskPanel", "Tasks", "Exp"), "70|120|30");
  EXPECT_TRUE(sees("BattlePassTskPanel", "Tasks/2/Done"));
  // The label t27 is followed by 1/2, once done out of two.
  EXPECT_EQ(read("BattlePassTskPanel", "Tasks/1/Limit"), "t271/2");
  press("BattlePassTskPanel", "Tabs/btn_2");
  EXPECT_EQ(column("BattlePassTskPanel", "Tasks", "Exp"), "90");
}

}  // namespace
