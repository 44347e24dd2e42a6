/*
 * Plays the seven-day rewards from both sides: messages stand for the server, and the tests press
 * buttons of the panel or read what the manager tells. The fixture fills both tables, opens the
 * feature and sets the clock; told then brings tasks and score for group 4. Two counts of days
 * meet here. Tables and messages count from the day the player began, the screen from the third of
 * these, so day 3 of a task is day 1 on the screen.
 */
#include "features/welfare/SevenDayRewardManager.h"

#include "core/timer.h"
#include "headless/Clock.h"
#include "schema/PlayerInfo.h"
#include "schema/ServerValueManager.h"
#include "schema/SevenDayRewardManager.h"
#include "tests/Game.h"

using namespace SevenDayRewardManager;

namespace {

constexpr int64_t day = 86400, midnight = 1767225600;

struct SevenDays : InGame {
  SevenDays() {
    table(
        "RewardSevenNew",
        "Index Team Day Paging Oder TimeLmit Param Des\n"
        "1_1_1_1 1 1 1 0 0 [[1,1]] Other\n"
        "4_3_1_1 4 3 1 2 0 [[12,7,23,2,3]] Piece\n4_3_1_2 4 3 1 1 1 [[9,1,23]] Floor\n"
        "4_4_1_1 4 4 1 1 0 [[1,5]] Floor\n4_3_3_1 4 3 3 1 0 [[99,11,0,60]] Sale\n");
    table("RewardSevenStage", "ID CondPara\n4 [[1,10],[2,25]]\n");
    text("Piece", "{0} {1} {2} {3}");
    text("Floor", "floor {1}");
    opens({66});
    at(3);
  }
  // Moves the server's time and the local clock together. The player began at 23:59 of day 1, so
  // at(2) is only eleven minutes later and yet the second day.
  void at(int64_t playerDay) {  // goes to this day of a player who began shortly before midnight
    const double time = double(midnight + (playerDay - 1) * day + 600);
    timer::set_cur_ser_time(time);
    headless::clock::set(time);
    tick();
  }
  void told(List<msg::GS2U_SevenGiftInfoSync::Task_list> tasks, int64_t score = 0) {
    receive(msg::GS2U_SevenGiftInfoSync{
        .m_pt = score, .m_group = 4, .m_create_time = midnight + day - 60, .m_task_list = std::move(tasks)});
  }
  static std::string states(int64_t ofDay, int64_t page) {
    std::string all;
    for (const auto& entry : entries(ofDay, page)) all += str(entry.id, ":", int64_t{entry.state}, " ");
    return all;
  }
};

TEST_F(SevenDays, TasksWaitForTheirDayAndADayLonger) {
  EXPECT_FALSE(isUnlocked());
  EXPECT_EQ(taskText(3, 1, 1), "");
  told(
      {{3, 1, 1, 7, false, true},
       {3, 1, 2, 0, false, false},
       {4, 1, 1, 5, false, true},
       {9, 9, 9, 1, false, true}});
  EXPECT_TRUE(isUnlocked());
  // The column Oder has 1 for the second task and 2 for the first. State 1 is a reward that can be
  // claimed.
  EXPECT_EQ(states(1, 1), "2:0 1:1 ") << "in the order of the table";
  EXPECT_EQ(states(2, 1), "1:0 ") << "of tomorrow";
  at(4);
  EXPECT_EQ(states(2, 1), "1:1 ");
  EXPECT_EQ(currentDay(), 2);
  // Day 10 is the eighth on the screen. Claims still work on this one extra day; on day 11 the
  // same task falls back to 0, while currentDay stays at 7.
  at(10);
  EXPECT_EQ(states(1, 1), "2:0 1:1 ") << "the day after the last";
  EXPECT_TRUE(rewardWaits());
  at(11);
  EXPECT_EQ(states(1, 1), "2:0 1:0 ");
  EXPECT_FALSE(rewardWaits());
  EXPECT_EQ(currentDay(), 7);
}

TEST_F(SevenDays, BeginAtMidnightAlsoOnceClocksHaveChanged) {
  headless::clock::setZone("CET-1CEST,M3.5.0,M10.5.0/3");
  constexpr int64_t march27 = midnight + 85 * day;
  receive(msg::GS2U_SevenGiftInfoSync{.m_group = 4, .m_create_time = march27});
  // This is 22:30 UTC on March 29, or 00:30 on March 30 in summer time, which began that same day.
  // Only 71.5 hours have passed since the local midnight of March 27, so dividing by 86400 would
  // find the third day where the calendar has the fourth. The screen counts that one as 2.
  const double halfPastMidnight = double(march27 + 3 * day - 3600 - 1800);
  timer::set_cur_ser_time(halfPastMidnight);
  headless::clock::set(halfPastMidnight);
  EXPECT_EQ(currentDay(), 2) << "the fourth day";
}

TEST_F(SevenDays, ANewDayBeginsWhileTheyShow) {
  told({{4, 1, 1, 5, false, true}});
  SevenDayRewardMainPanel.Open({.day = 2});
  EXPECT_ANY_THROW(press("SevenDayRewardMainPanel", "Entries/List/0/Btn_Claim"));
  at(4);
  tick(1);
  press("SevenDayRewardMainPanel", "Entries/List/0/Btn_Claim");
  EXPECT_EQ(sent<msg::U2GS_SevenTaskAwardReq>().m_day, 4);
}

TEST_F(SevenDays, TheNumbersOfATaskAreToldAsWhatTheyMean) {
  told({});
  // The first number of Param, 12, fills no place: {0} is 7 and {1} is 23, while 2 and 3 are
  // turned into words.
  EXPECT_EQ(taskText(3, 1, 1), "7 23 armour Dragon god");
  EXPECT_EQ(taskText(3, 1, 2), "floor 4");
  EXPECT_EQ(taskText(3, 1, 9), "");
  EXPECT_TRUE(logged("七天奖：详细描述找不到对应数据"));
}

TEST_F(SevenDays, StagesAreReachedByTheScore) {
  told({}, 9);
  EXPECT_FALSE(rewardWaits());
  told({}, 10);
  EXPECT_TRUE(rewardWaits());
  SevenDayRewardMainPanel.Open({});
  press("SevenDayRewardMainPanel", "Stages/List/0/Btn_Claim");
  EXPECT_EQ(sent<msg::U2GS_SevenPtAwardReq>().m_id, 1);
  receive(msg::GS2U_SevenPtAwardRet{});
  // Stage 1 needs 10 points and is now listed as taken, for group 4. Stage 2 needs 25, and the
  // pair with a 5 belongs to another group.
  receive(msg::GS2U_SevenGiftInfoSync{.m_pt = 10, .m_group = 4, .m_award_list = {{4, 1}, {5, 2}}});
  EXPECT_FALSE(rewardWaits());
  receive(msg::GS2U_SevenGiftInfoSync{});
  EXPECT_FALSE(isOpen("SevenDayRewardMainPanel")) << "there is no group any more";
}

TEST_F(SevenDays, OffersAreNewOnceADayAndCostDiamonds) {
  told({{3, 3, 1, 0, false, false}});
  EXPECT_TRUE(isRed());
  EXPECT_FALSE(rewardWaits());
  SevenDayRewardMainPanel.Open({});
  toggle("SevenDayRewardMainPanel", "Pages/btn_3");
  EXPECT_FALSE(isRed()) << "the player has looked";
  told({{3, 3, 1, 0, false, false}});
  EXPECT_FALSE(isRed());
  at(4);
  told({{3, 3, 1, 0, false, false}});
  EXPECT_FALSE(isRed()) << "nor past midnight, while they still look";

  // The offer costs 60 of currency 11, as its Param says. The second press comes before an answer
  // and must not buy twice.
  money(11, 60);
  press("SevenDayRewardMainPanel", "Entries/List/0/Btn_Claim");
  press("SevenDayRewardMainPanel", "Entries/List/0/Btn_Claim");
  EXPECT_EQ(sent<msg::U2GS_SevenGiftBuyReq>().m_day, 3);
  EXPECT_THROW(sent<msg::U2GS_SevenGiftBuyReq>(), std::logic_error);
}

TEST_F(SevenDays, ALoginMayTellTheDayAndTheMoneyAfterTheOffers) {
  auto tellDay = [&] {
    receive(msg::GS2U_VariantDataSet{
        .m_variant_type = 3, .m_info_list = {{.m_index = 3, .m_value = midnight - 9 * day}}});
  };
  tellDay();
  told({{3, 3, 1, 0, false, false}});  // so the gifts aren't new at the next login
  AnyModuleState::renewAccount();
  receive(msg::PlayerBaseInfo{.m_id = 1, .m_level = 80});
  opens({66});
  // The same offers come ahead of the value and the money here. isRed must follow both later
  // messages, though the offers aren't told again.
  told({{3, 3, 1, 0, false, false}});
  EXPECT_TRUE(isRed());
  tellDay();
  EXPECT_FALSE(isRed());
  receive(msg::GS2U_currency_list{{{.m_id = 11, .m_value = 60}}});
  tick();
  EXPECT_TRUE(isRed());
}

TEST_F(SevenDays, WhoeverLacksMoneyComesBackToTheSameOffer) {
  table("Item", "ID Name GetWay\n1011 Diamonds [7]\n");
  table("Jump", "ID OpenAction\n7 182\n");
  opens({66, 182});
  // On day 5 the screen's own day is 3, so coming back to day 1 and page 3 shows that the player's
  // choice was kept.
  at(5);
  told({{3, 3, 1, 0, false, false}});
  int64_t back = 0;
  SevenDayRewardMainPanel.Open({[&] { ++back; }});
  toggle("SevenDayRewardMainPanel", "Days/btn_1");
  toggle("SevenDayRewardMainPanel", "Pages/btn_3");
  press("SevenDayRewardMainPanel", "Entries/List/0/Btn_Claim");
  tick();
  press("GainWayPanel", "Btn_Go");
  tick();
  EXPECT_FALSE(isOpen("SevenDayRewardMainPanel"));
  press("PlayerBasePanel", "Btn_Quit");
  tick();
  money(11, 60);
  press("SevenDayRewardMainPanel", "Entries/List/0/Btn_Claim");
  EXPECT_EQ(sent<msg::U2GS_SevenGiftBuyReq>().m_day, 3);
  press("SevenDayRewardMainPanel", "Btn_Quit");
  EXPECT_EQ(back, 1);
}

TEST_F(SevenDays, OpenAsSoonAsTheServerAnswersOrLeadBack) {
  int64_t back = 0;
  openScreen([&] { ++back; });
  told({});
  EXPECT_TRUE(isOpen("SevenDayRewardMainPanel"));
  tick(0.9);
  press("SevenDayRewardMainPanel", "Btn_Quit");
  EXPECT_EQ(back, 1);

  openScreen([&] { ++back; });
  // By now 1.1 seconds have passed since the first call, but this one is only 0.2 old. It leads
  // back once it is 1.1 old itself.
  tick(0.2);
  EXPECT_EQ(back, 1) << "the patience with the first answer is over, not that with this one";
  tick(0.9);
  EXPECT_EQ(back, 2);
  told({});
  EXPECT_FALSE(isOpen("SevenDayRewardMainPanel")) << "it came too late";

  openScreen([&] { ++back; });
  receive(msg::GS2U_SevenGiftInfoSync{});
  EXPECT_EQ(back, 3);
  EXPECT_NE(floatTexts(), "");
}

}  // namespace
