/*
 * Checks how missed daily rewards are counted, priced and bought back, first through the manager's
 * functions and then through its screens. A fixture fills small config tables; the tests play the
 * server by handing messages to the game and read rewards, prices, plans, texts or the request
 * that went out. The list of retrievables and the money held are shared state, so a test sets them
 * before it presses a button. Buying everything at once is a chain of requests, in which the next
 * one waits for both the answer and a fresh list.
 */
#include "features/daily/RetrieveResourcesManager/RetrieveResourcesManager.h"

#include "features/daily/DailyScreenManager.h"
#include "schema/PlayerInfo.h"
#include "schema/ServerValueManager.h"
#include "shared/activities/ServerSwitchManager.h"
#include "shared/start/TimeManager.h"
#include "tests/Game.h"
#include "tests/coverAndDetour.h"

using namespace RetrieveResourcesManager;

namespace {

std::string written(const Price& price) {
  std::string all;
  for (auto [item, amount] : price) all += str(item, ':', amount, ' ');
  return all;
}
// A stack with m_bind 1 gets a "b", so two bound pieces of 701 read "701:2b".
std::string written(const Gains& gains) {
  std::string all;
  for (const auto& cell : gains)
    all += str(cell.m_itemId, ':', cell.m_itemNum, cell.m_bind == 1 ? "b " : " ");
  return all;
}
// Keeps the order of the requests, so a comparison checks that too. A plan without requests is
// just "- " and the missing currency.
std::string written(const Plan& plan) {
  std::string all;
  for (const auto& request : plan.requests) all += str(request.m_resID, ':', request.m_count, ' ');
  return str(all, "- ", plan.missing);
}

// Tables and money() use a currency's short number, while prices and rewards use 1000 plus that
// number: bound diamonds are 0 and 1000, coins 1 and 1001, diamonds 11 and 1011. Item 100 in the
// rewards is experience.
struct Missed : InGame {
  Missed() : InGame(60) {
    // A FindCost entry is the way to pay (1 for coins, 2 for diamonds), the currency and the
    // amount. ConsumptionId and FindOther give the surcharge on extra retrievals: 2500
    // ten-thousandths of 10 are 2.5.
    table(
        "Recovery",
        "ID FindType Name FindCost ConsumptionId FindOther\n"
        "1 1 Stars [[1,1,100],[2,0,10]] 0 0\n2 2 Levels [[1,1,70],[2,0,20],[2,11,3]] 5 2500\n"
        "3 3 Ghosts [] 0 0\n4 2 Tower [] 0 0\n5 5 Trial [] 0 0\n6 6 Quest [[1,1,50],[2,0,15]] 6 2500\n"
        "8 8 Fair [] 0 0\n9 9 Nothing [] 0 0\n");
    table("ConsumptionTime", "ID Step CostCurrType CostCurrCons\n5 1 0 10\n6 1 11 10\n");
    table("ExpDistribution", "ID StandardEXP StandardMoney Arena\n60 1000 50 [[3,9],[4,9]]\n61 2000 70 []\n");
    table("MonsterExp", "ID Exp1 Exp2\n60 7 8\n");
    const std::string columns =
        " CoinFindItem CoinFindGold CoinFindExp DiamondFindItem DiamondFindGold DiamondFindExp\n";
    // The index joins the resource's id and its parameters, so resource 1 with {2, 3} finds
    // "1_2_3".
    table(
        "RecoveryStar",
        "Index" + columns +
            "1_2_3 [[0,1,701,1,2],[0,2,0,0,30],[0,2,1,0,5]] [[2,3]] [[1,0,0,400]] [[0,1,702,0,4]] [] []\n");
    // Experience in row 2_9 is 2 * 1000 + 3 * 7 + 4 * 8 = 2053. The last entry, with a 0 in its
    // third place, adds nothing.
    table(
        "RecoveryLv", "Index" + columns +
                          "2_9 [] [[1,80]] [[2,1,0,2],[2,2,0,3],[2,3,2,4],[2,3,0,5]] [] [] []\n"
                          "4_120001 [[0,1,704,0,1]] [] [] [] [] []\n");
    // 60 lies in the ranges of both a and b; the reward expected below is 706, from b.
    table(
        "RecoveryGhost", "Index MinLv MaxLv" + columns +
                             "a 1 60 [[0,1,705,0,1]] [] [] [] [] []\n"
                             "b 60 70 [[0,1,706,0,1]] [] [] [] [] []\n"
                             "c 61 90 [[0,1,707,0,1]] [] [] [] [] []\n");
    // Hierarchy turns the parameter into a step: 19 has passed 10 but not 20, which makes step 2.
    // The group is 22 here, and a box must match both, as [2,22,712,1,3] does. Without a parameter
    // there is no box.
    table(
        "RecoverySpecial",
        "Index OrderReward Hierarchy CoinFindItem CoinFindGold CoinFindExp CoinAwardBoxNewTwo "
        "DiamondAwardBoxNewTwo\n"
        "5 [[0,1,21],[0,50,22]] [[0,1],[10,2],[20,3]] "
        "[[21,0,1,708,0,1],[22,0,1,709,1,2],[22,9,1,710,0,1],[22,0,2,11,0,6]] [[21,1,5],[22,1,6]] "
        "[[21,1,0,0,7],[22,1,0,0,8]] [[2,21,711,0,1],[2,22,712,1,3],[3,22,713,0,1]] [[2,22,714,0,4]]\n");
    table("RecoveryTsak", "Index" + columns + "6 [[0,1,715,0,3]] [] [] [] [] []\n");
    // Both rows hold item 717, so its 2 and 5 must become one stack of 7 when both are paid.
    table(
        "RecoveryLimit",
        "Index OrderReward CoinFindItem CoinFindGold\n8_1 [[0,1,1]] [[1,0,1,716,0,1],[1,0,1,717,0,2]] []\n"
        "8_2 [[0,1,1]] [[1,0,1,717,0,5],[1,0,1,718,0,1]] [[1,1,9]]\n");
    receive(msg::GS2U_VariantDataSet{.m_variant_type = 3, .m_info_list = {{16, 60}}});
  }
  // Returns what the manager made of the record. The manager must accept it, or there is no first
  // entry to return.
  msg::Retrievable only(const msg::Retrievable& what) {
    receive(msg::GS2U_ResourseFindBackData{{what}});
    return allMissed()[0];
  }
};

TEST_F(Missed, RewardsStandWhereTheirKindSays) {
  struct Case {
    msg::Retrievable what;
    RetrievalCurrency kind;
    int64_t count;
    const char* rewards;
  };
  // The 155 coins of the first case are 5 fixed ones and 3 * 50 from StandardMoney. Three
  // retrievals triple each amount, so 155 becomes 465.
  const Case cases[] = {
      {{1, {2, 3}, 4}, coins, 1, "701:2b 100:400 1000:30 1001:155 "},
      {{1, {2, 3}, 4}, coins, 3, "701:6b 100:1200 1000:90 1001:465 "},
      {{1, {2, 3}, 4}, diamonds, 1, "702:4 "},
      {{2, {9}, 1}, coins, 1, "100:2053 1001:80 "},
      {{3, {}, 1}, coins, 1, "706:1 "},
      {{4, {77}, 1}, coins, 1, "704:1 "},
      {{5, {19}, 1}, coins, 1, "709:2b 1011:6 712:3b 100:8 1001:6 "},
      {{5, {19}, 1}, diamonds, 1, "714:4 "},
      {{5, {}, 1}, coins, 1, "709:2b 1011:6 100:8 1001:6 "},
      {{6, {}, 1}, coins, 2, "715:6 "},
      {{8, {1, 2}, 2}, coins, 1, "716:1 717:2 "},
      {{8, {1, 2}, 2}, coins, 2, "716:1 717:7 718:1 1001:9 "},
      {{8, {1, 2}, 3}, coins, 2, "716:1 717:2 "},
  };
  // Resource 8 isn't multiplied: its parameters name the rows that are paid one after the other.
  // Two out of 2 give rows 8_1 and 8_2, but two out of 3 give row 8_1 alone.
  for (const auto& [what, kind, count, expected] : cases)
    EXPECT_EQ(written(rewards(only(what), kind, count)), expected) << what.m_resID << " " << count;
}

TEST_F(Missed, WhatNoTableKnowsIsntThere) {
  // Resource 9 and the star with {2, 4} have no reward row, 7 has no row in Recovery, and the
  // second 6 repeats the first. That leaves one quest and one star.
  receive(msg::GS2U_ResourseFindBackData{
      {{6, {}, 5}, {9, {}, 1}, {1, {2, 4}, 1}, {7, {}, 1}, {1, {2, 3}, -4, 2}, {6, {}, 1}}});
  ASSERT_EQ(allMissed().size(), 2) << "and each once";
  // The quest was sent first, so the list doesn't keep the order of the message.
  EXPECT_EQ(name(allMissed()[0]), "Stars");
  // The star's -4 is taken as 0, which leaves its 2 extra ones. Coins don't buy those, so the
  // quest alone is for sale here.
  EXPECT_EQ(forSale(coins).size(), 1) << "no count lies below 0";
  EXPECT_EQ(forSale(diamonds).size(), 2);
  EXPECT_TRUE(logged("RecoveryData的ID错误7") && logged("找不到奖励数据9") && logged("找不到奖励数据1"));
}

TEST_F(Missed, ExtraRetrievalsCostMore) {
  // The third value counts normal retrievals, the fourth extra ones. The normal ones are used up
  // first.
  const auto levels = only({2, {9}, 3, 4}), quest = only({6, {}, 1, 4});
  EXPECT_EQ(written(price(levels, coins, 2)), "1001:140 ");
  EXPECT_EQ(written(price(levels, diamonds, 2)), "1000:40 1011:6 ");
  // Three normal ones cost 60 and two extra ones 2 * (20 + 3) = 46. Rounding the sum of both
  // surcharges instead of each one would give 105.
  EXPECT_EQ(written(price(levels, diamonds, 5)), "1000:106 1011:15 ") << "2.5 is taken up to 3";
  // The quest's surcharge is in diamonds, so all three cost 15 bound ones and the two extra ones
  // add 2 * 3 diamonds.
  EXPECT_EQ(written(price(quest, diamonds, 3)), "1000:45 1011:6 ");
}

TEST_F(Missed, PlansGoAsFarAsTheMoney) {
  struct Case {
    const char* what;
    int64_t bound, gold;
    Paid paid;
    const char* plan;
  };
  // A star (1) costs 10 bound diamonds, a quest (6) 15, the level (2) 23 and 3 unbound ones. Each extra quest
  // also costs 3 unbound ones.
  receive(msg::GS2U_ResourseFindBackData{{{1, {2, 3}, 2}, {6, {}, 1, 2}, {2, {9}, 0, 1}}});
  // With 34 bound ones, two stars leave 14, one too few for a quest. With 46 diamonds and no bound
  // ones, the stars take 20 and the level 23 + 3, which uses up everything. 9 don't even pay for
  // one star.
  const Case cases[] = {
      {"all normal ones, and none for diamonds", 500, 500, Paid::byBound, "1:2 6:1 - 0"},
      {"the bound ones run short", 34, 500, Paid::byBound, "1:2 - 1000"},
      {"all", 88, 12, Paid::byBoth, "1:2 2:1 6:3 - 1011"},
      {"diamonds stand in", 0, 46, Paid::byBoth, "1:2 2:1 - 1011"},
      {"and end it", 0, 9, Paid::byBoth, "- 1011"},
      {"each by its own", 60, 100, Paid::eachByItsOwn, "1:2 2:1 6:1 - 1011"},
      {"until one gets none", 57, 100, Paid::eachByItsOwn, "1:2 2:1 - 1000"},
  };
  for (const auto& [what, bound, gold, paid, plan] : cases) {
    money(0, bound);
    money(11, gold);
    EXPECT_EQ(written(planDiamonds(paid)), plan) << what;
  }
  // Two stars make 20, the extra level 23 and three quests 45, together 88. The 9 diamonds are 3
  // for the level and 3 for each of the two extra quests.
  EXPECT_EQ(written(priceOfAll(diamonds)), "1000:88 1011:9 ");

  // Two stars at 100 and a quest at 50 take 250; the level has no normal retrieval left for coins.
  // With 199 the plan stops after one star, although the remaining 99 would pay for the quest.
  for (auto [coinsHeld, plan] : {std::pair(250, "1:2 6:1 - 0"), {249, "1:2 - 1001"}, {199, "1:1 - 1001"}}) {
    money(1, coinsHeld);
    EXPECT_EQ(written(planCoins()), plan) << coinsHeld;
  }
}

// ---- screens ----

struct MissedPanel : Missed {
  MissedPanel() {
    opens({231});
    text("YJZHText010", "not over yet");
    text("AutoExport1347", "{0} left");
    // This text and the next have no closing bracket; the screen's "3 left(1+2)" is put together
    // from pieces.
    text("AutoExport1338", "({0}");
    text("AutoExport1339", "+{0}");
    openTab();
    tick();
    // Drops whatever opening the tab has sent, so later checks see just what their own steps
    // cause.
    forgetSent();
    lists({{1, {2, 3}, 2}, {2, {9}, 1}, {6, {}, 1, 2}});
    money(1, 500);
  }
  // A new list replaces the old one: what it leaves out is no longer for sale.
  void lists(const List<msg::Retrievable>& all) { receive(msg::GS2U_ResourseFindBackData{all}); }
  void showsCoins() { press("RetrieveResourcesPanel", "Tabs/Coin"); }
  // Reading takes the request away, so sentNothing() holds afterwards until another one goes out.
  // The second number is 0 for coins and 1 for diamonds, the last one 1 for a plan and 0 for the
  // dialog.
  std::string wanted() {
    const auto request = sent<msg::U2GS_ResourseFindBack>();
    return str(request.m_resID, ' ', request.m_findType, ' ', request.m_count, ' ', request.m_dlgType);
  }
};

TEST_F(MissedPanel, ListsWhatCoinsBuyApart) {
  const auto names = [this] { return column("RetrieveResourcesPanel", "List", "Name"); };
  EXPECT_EQ(names(), "Stars|Levels|Quest");
  EXPECT_EQ(column("RetrieveResourcesPanel", "List", "Count"), "2 left|1 left|3 left(1+2)");
  // The star has extra retrievals only, so it stays in the list for diamonds and is missing from
  // the one for coins.
  lists({{1, {2, 3}, 0, 2}, {6, {}, 1}});
  EXPECT_EQ(names(), "Stars|Quest");
  showsCoins();
  EXPECT_EQ(names(), "Quest");
  EXPECT_FALSE(sees("RetrieveResourcesPanel", "Tips"));
  lists({});
  EXPECT_TRUE(sees("RetrieveResourcesPanel", "Tips"));
}

// Builds on Missed, because MissedPanel opens the tab at once and that already counts as a look.
TEST_F(Missed, TheDotGoesOnceThePlayerHasLookedUntilTheNextDay) {
  EXPECT_FALSE(isRed());
  receive(msg::GS2U_ResourseFindBackData{{{6, {}, 0, 1}}});
  EXPECT_TRUE(isRed());
  openTab();
  tick();
  EXPECT_FALSE(isRed());
  closeTab();
  // A new list on the same day doesn't bring the dot back.
  receive(msg::GS2U_ResourseFindBackData{{{6, {}, 3}}});
  EXPECT_FALSE(isRed());
  eventHub::emit(TimeManager::serverDayBegins);
  receive(msg::GS2U_ResourseFindBackData{{{6, {}, 3}}});
  EXPECT_TRUE(isRed());
}

TEST_F(MissedPanel, TheDialogAsksForWhatThePlayerCanPay) {
  // A star costs 100 coins, so 199 pay for one and 200 for both. The dialog proposes that number
  // when it opens.
  money(1, 199);
  showsCoins();
  press("RetrieveResourcesPanel", "List/0/Get");
  tick();
  EXPECT_EQ(read("ResourcesBuyPanel", "Count/Text"), "1");
  press("ResourcesBuyPanel", "Btn_Quit");
  money(1, 200);
  press("RetrieveResourcesPanel", "List/0/Get");
  tick();
  EXPECT_EQ(read("ResourcesBuyPanel", "Count/Text"), "2");
  press("ResourcesBuyPanel", "Btn_Get");
  EXPECT_EQ(wanted(), "1 0 2 0");
  // The first request has no answer yet, so a second press sends nothing and shows a notice
  // instead.
  press("ResourcesBuyPanel", "Btn_Get");
  EXPECT_TRUE(sentNothing());
  EXPECT_EQ(floatTexts(), "not over yet");
  // A refusal keeps the dialog open and lets the player ask again; a success closes it.
  receive(msg::GS2U_ResourseFindBackResult{.m_result = 5});
  EXPECT_TRUE(isOpen("ResourcesBuyPanel"));
  EXPECT_EQ(floatTexts().find('|'), std::string::npos) << "it is told once";
  press("ResourcesBuyPanel", "Btn_Get");
  EXPECT_EQ(wanted(), "1 0 2 0");
  receive(msg::GS2U_ResourseFindBackResult{});
  EXPECT_FALSE(isOpen("ResourcesBuyPanel"));
  press("RetrieveResourcesPanel", "List/0/Get");
  tick();
  press("ResourcesBuyPanel", "Btn_Get");
  EXPECT_TRUE(sentNothing()) << "what is left, and for how much, is still to be told";
  lists({{6, {}, 1, 2}});
  press("RetrieveResourcesPanel", "List/0/Get");
  tick();
  press("ResourcesBuyPanel", "Btn_Get");
  // 200 coins would pay for four quests, but coins buy just the one normal retrieval.
  EXPECT_EQ(wanted(), "6 0 1 0");
}

TEST_F(MissedPanel, NobodyPaysMoreThanTheyWereAsked) {
  money(0, 1);
  money(11, 500);
  // How many normal ones are left when the player agrees. The extra ones cost more.
  for (const int64_t normal : {0, 1}) {
    lists({{6, {}, 1, 2}});
    RetrieveOnePanel.Open({6, diamonds, 1});
    tick();
    press("ResourcesBuyPanel", "Btn_Get");
    tick();
    // The list changes while the question is open. With no normal quest left, the same retrieval
    // would cost 3 diamonds more than the player agreed to, so nothing may go out.
    lists({{6, {}, normal, 2}});
    forgetSent();
    press("NewConfirm", "Buttons/1");
    EXPECT_EQ(sentNothing(), normal == 0);
  }
}

TEST_F(MissedPanel, ADialogEndsWithWhatItSells) {
  press("RetrieveResourcesPanel", "List/2/Get");
  tick();
  press("ResourcesBuyPanel", "Count/maxBtn");
  lists({{1, {2, 3}, 2}, {6, {}, 1, 1}});
  // The most was 3, and the new list has 1 normal and 1 extra quest, so the chosen count shrinks
  // to 2.
  EXPECT_EQ(read("ResourcesBuyPanel", "Count/Text"), "2");
  unseen([&] { lists({{1, {2, 3}, 2}}); });
  EXPECT_FALSE(isOpen("ResourcesBuyPanel"));
  RetrieveOnePanel.Open({6, coins, 1});
  EXPECT_FALSE(isOpen("ResourcesBuyPanel")) << "the player comes back too late";
}

TEST_F(MissedPanel, BoundDiamondsLeaveTheDiamondsThatThePriceTakes) {
  money(0, 10);
  money(11, 12);  // the price is 20 bound and 3 unbound ones
  press("RetrieveResourcesPanel", "List/1/Get");
  tick();
  press("ResourcesBuyPanel", "Btn_Get");
  EXPECT_TRUE(sentNothing()) << "9 are left for 10";
  tick();
  EXPECT_TRUE(isOpen("GainWayPanel"));
  back();
  // The price's own 3 diamonds are set aside first. Of 13 that leaves 10, just enough to replace
  // the 10 missing bound ones.
  money(11, 13);
  press("ResourcesBuyPanel", "Btn_Get");
  EXPECT_TRUE(sentNothing()) << "the player is asked first";
}

TEST_F(MissedPanel, APlanGoesOnOnceTheAnswerAndTheNewListAreThere) {
  showsCoins();
  money(1, 340);
  press("RetrieveResourcesPanel", "Btn_OneKey");
  tick();
  press("ResourcesOneKeyPanel", "Btn_Get");
  EXPECT_FALSE(isOpen("ResourcesOneKeyPanel"));
  EXPECT_EQ(wanted(), "1 0 2 1");
  press("RetrieveResourcesPanel", "Btn_OneKey");
  tick();
  EXPECT_EQ(floatTexts(), "not over yet");
  // Here the list comes before the answer, further down the answer before the list. In either
  // order the next request waits for the second of the two.
  lists({{2, {9}, 1}, {6, {}, 1, 2}});
  EXPECT_TRUE(sentNothing());
  receive(msg::GS2U_ResourseFindBackResult{});
  EXPECT_EQ(wanted(), "2 0 1 1");
  receive(msg::GS2U_ResourseFindBackResult{});
  EXPECT_TRUE(sentNothing());
  lists({{6, {}, 1, 2}});
  EXPECT_EQ(wanted(), "6 0 1 1");
}

TEST_F(MissedPanel, ARefusalEndsThePlan) {
  showsCoins();
  press("RetrieveResourcesPanel", "Btn_OneKey");
  tick();
  press("ResourcesOneKeyPanel", "Btn_Get");
  wanted();
  receive(msg::GS2U_ResourseFindBackResult{.m_result = 5});
  // This list would have set off the next request if the plan were still running.
  lists({{1, {2, 3}, 2}, {2, {9}, 1}});
  EXPECT_TRUE(sentNothing());
  press("RetrieveResourcesPanel", "Btn_OneKey");
  tick();
  EXPECT_TRUE(isOpen("ResourcesOneKeyPanel"));
}

TEST_F(MissedPanel, APlanThatRanShortLeadsToMore) {
  showsCoins();
  // 200 coins pay for the two stars and nothing else, so the plan ends with coins missing. Ways to
  // get them open once the last request is settled.
  money(1, 200);
  press("RetrieveResourcesPanel", "Btn_OneKey");
  tick();
  press("ResourcesOneKeyPanel", "Btn_Get");
  receive(msg::GS2U_ResourseFindBackResult{});
  lists({{2, {9}, 1}});
  tick();
  EXPECT_TRUE(isOpen("GainWayPanel"));
}

TEST_F(MissedPanel, DiamondsAreSpentOnlyIfThePlayerSaysSo) {
  text("YJZHText008", "all of it takes diamonds");
  text("SURE", "Sure");
  text("CANCEL", "Cancel");
  const auto begins = [this](int64_t bound, int64_t gold) {
    money(0, bound);
    money(11, gold);
    press("RetrieveResourcesPanel", "Btn_OneKey");
    tick();
  };
  // The plan's first request. It is refused, which ends the plan.
  const auto firstRequest = [this] {
    const std::string first = wanted();
    lists({{1, {2, 3}, 2}, {2, {9}, 1}, {6, {}, 1, 2}});
    press("RetrieveResourcesPanel", "Tabs/Coin");
    receive(msg::GS2U_ResourseFindBackResult{.m_result = 5});
    press("RetrieveResourcesPanel", "Tabs/Gold");
    return first;
  };
  // A level takes 3 diamonds of its own. Until the toggle allows diamonds, nothing in this list
  // can be bought.
  lists({{2, {9}, 1}});
  begins(500, 500);
  press("ResourcesOneKeyPanel", "Btn_Get");
  EXPECT_EQ(floatTexts(), "all of it takes diamonds");
  press("ResourcesOneKeyPanel", "ToggleText");
  press("ResourcesOneKeyPanel", "Btn_Get");
  EXPECT_EQ(firstRequest(), "2 1 1 1");

  begins(34, 8);
  press("ResourcesOneKeyPanel", "ToggleText");
  press("ResourcesOneKeyPanel", "Btn_Get");
  tick();
  EXPECT_TRUE(isOpen("GainWayPanel")) << "9 diamonds are needed";
  press("GainWayPanel", "Btn_Quit");
  // The whole list costs 20 + 20 + 45 = 85 bound ones and 9 diamonds. With 34 bound ones, 51
  // diamonds must stand in, and 51 + 9 is exactly 60.
  money(11, 60);
  press("ResourcesOneKeyPanel", "Btn_Get");
  EXPECT_TRUE(sentNothing());
  tick();
  // Cancelling declines the replacement, not the plan: the two stars cost 20, which the 34 bound
  // ones cover.
  press("NewConfirm", "Cancel");
  EXPECT_EQ(firstRequest(), "1 1 2 1");
}

TEST_F(MissedPanel, AHiddenScreenEndsThePlan) {
  showsCoins();
  press("RetrieveResourcesPanel", "Btn_OneKey");
  tick();
  press("ResourcesOneKeyPanel", "Btn_Get");
  wanted();
  // Closing the tab drops the rest of the plan but not the wait for the answer, so a new plan
  // can't start before that arrives.
  closeTab();
  lists({{2, {9}, 1}, {6, {}, 1, 2}});
  openTab();
  tick();
  press("RetrieveResourcesPanel", "Btn_OneKey");
  tick();
  EXPECT_EQ(floatTexts(), "not over yet") << "the first answer is still due";
  receive(msg::GS2U_ResourseFindBackResult{});
  EXPECT_TRUE(sentNothing());
  press("RetrieveResourcesPanel", "Btn_OneKey");
  tick();
  EXPECT_TRUE(isOpen("ResourcesOneKeyPanel"));
}

TEST_F(Missed, ShowsForCoinsAgainWhereTheWayHasLedThroughItOnceMore) {
  opens({31, 231});
  ServerSwitchManager::setSwitch(90, true);
  receive(msg::GS2U_ResourseFindBackData{{{2, {9}, 1}}});
  DailyScreenManager::openScreen({}, DailyScreenManager::RetrieveResources);
  tick(1);
  press("RetrieveResourcesPanel", "For coins");
  const std::string forCoins = column("RetrieveResourcesPanel", "List", "Cost");
  const WayBack way = DailyScreenManager::wayBackHere();
  way.leave();
  // Opens the same screen a second time on top of the way back. This visit starts with its own
  // choice of tab, and quitting it must restore the tab of the first visit.
  DailyScreenManager::openScreen(way.back, DailyScreenManager::RetrieveResources);
  tick(1);
  EXPECT_NE(column("RetrieveResourcesPanel", "List", "Cost"), forCoins);
  press("DailyTaskMainPanel", "Btn_Quit");
  tick(1);
  EXPECT_EQ(column("RetrieveResourcesPanel", "List", "Cost"), forCoins);
}

}  // namespace
