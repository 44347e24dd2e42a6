/*
 * Checks what the ladder gives: rewards for tasks and ranks, trophies, the auction and its shares,
 * and the lists of kings and past fights. The fixture fills small tables with different item ids,
 * so that an expected text such as "803x1" tells which entry was chosen, and hands in a season, on
 * which the lists and red dots rest. Claims go out as requests and count as taken at once until an
 * answer confirms or undoes them. Tests of the auction move the clock around its hours.
 */
#include "features/ladder/LadderRewardManager.h"

#include "core/timeText.h"
#include "features/ladder/WorldAuctionManager.h"
#include "schema/WorldAuctionManager.h"
#include "shared/cells/Markup.h"
#include "shared/player/Currencies.h"
#include "shared/player/Me.h"
#include "tests/features/ladder/OnLadder.h"
#include "tests/tapAgain.h"

using namespace LadderRewardManager;

namespace {

constexpr std::string_view panel = "King1V1AwardPanel", check = "King1V1AwardCheckPanel",
                           report = "King1V1BattleReportPanel";

// The season's first auction is open.
struct LadderRewards : OnLadder {
  LadderRewards() {
    // The times are seconds of the day, from 9 to 13 o'clock, so the auction is open at noon,
    // where the tests begin.
    table("globalSetupText", "ID Param2\nLMatch1v1_AuctionTime [[32400,46800]]\n");
    // The first number of CondPara parts the tasks: 1 puts 5, 6 and 1100 among the fights, 2 puts
    // 2001 and 2002 among the grades.
    table(
        "LMatch1v1Task",
        "ID OrderReward Award CupAward CondPara\n"
        "5 [[0,1]] [[1,0,1,901,1,2]] [[3,805,1,1],[2,806,1,1],[3,807,1,1]] [1,3]\n6 [[0,1]] "
        "[[1,0,1,901,1,4]] [] [1,4]\n"
        "1100 [[0,1]] [[1,0,1,902,0,1]] [] [1,7]\n2001 [[0,1]] [[1,0,1,903,0,1]] [] [2,3]\n"
        "2002 [[0,1]] [[1,0,1,903,0,5]] [] [2,4]\n");
    table(
        "LMatch1v1Ranking",
        "ID OrderReward Award CupAward TitleID\n0 [[0,1]] [[1,0,2,5,0,10]] [] []\n"
        "1 [[0,1],[100,2],[200,3]] [[1,0,1,911,0,1],[2,0,2,5,0,30],[2,7,1,912,0,1],[2,0,2,150,1,4]] "
        "[[2,801,1,1],[3,803,1,1],[3,804,1,1]] []\n"
        "2 [[0,1]] [[1,0,1,921,0,2]] [[3,813,1,1]] []\n3 [[0,1]] [[1,0,1,931,0,3]] [] []\n"
        "5 [[0,1]] [[1,0,1,951,0,5]] [] []\n6 [[0,1]] [[1,0,1,961,0,6]] [] []\n");
    table(
        "LMatch1v1Deal",
        "ID Week DealItem DealItemShow\n3 1 [[941,2]] [[941,2,1]]\n3 3 [[942,3]] [[942,3,0],[943,1,0]]\n"
        "4 1 [[944,1]] [[944,1,0]]\n");
    receive(season());
  }
  void worldLevel(int64_t level) {
    receive(
        msg::GS2U_VariantDataSet{.m_variant_type = 3, .m_info_list = {{.m_index = 16, .m_value = level}}});
  }
  // The ids become goods in the given order. A test tells by them whether a bid went to the lot
  // that stood at the pressed place.
  void tellGoods(const List<int64_t>& ids) {
    msg::GS2U_cluster_auction_goods all{.m_open_action = 405, .m_player_bid = true};
    for (int64_t id : ids)
      all.m_goods_list.push_back(
          {.m_goods_id = id, .m_item_amount = 1, .m_bid_add = 10, .m_currency_buy = 90});
    receive(all);
  }
  // Takes fractions: 8.999 is 3.6 seconds before nine.
  void atHour(double hour) { at(noon + (hour - 12) * 3600); }
};

std::string idsOf(const List<ItemCellData>& items) {
  std::string text;
  for (const auto& item : items) text += str(item.m_itemId, 'x', item.m_itemNum, ' ');
  return text;
}

TEST_F(LadderRewards, ARefusedClaimCanBeMadeAgain) {
  EXPECT_TRUE(gradesAreRed());
  LadderRewardPanel.Open(grades);
  tick();
  press(panel, "Grades/List/0/Btn_Claim");
  EXPECT_EQ(sent<msg::U2GS_King1v1TaskAward>().m_task_id, 2001);
  // The button and the red dot go with the request, not with the answer, and a second claim
  // meanwhile sends nothing. Refusal 7 brings both back, and result 0 makes it final.
  EXPECT_FALSE(sees(panel, "Grades/List/0/Btn_Claim"));
  EXPECT_FALSE(gradesAreRed());
  claim(2001);
  EXPECT_TRUE(sentNothing());
  receive(msg::GS2U_King1v1TaskAwardRet{7, 2001});
  EXPECT_TRUE(gradesAreRed());
  press(panel, "Grades/List/0/Btn_Claim");
  sent<msg::U2GS_King1v1TaskAward>();
  receive(msg::GS2U_King1v1TaskAwardRet{0, 2001});
  EXPECT_FALSE(gradesAreRed());
  receive(msg::GS2U_King1v1PlayerInfoSync{});  // it doesn't tell which rewards were taken
  EXPECT_EQ(gradeTasks()[0].state, TaskShown::claimed);
}

TEST_F(LadderRewards, TasksThatCanBeClaimedStandFirstThenTheClaimedOnes) {
  auto told = season();
  told.m_award_tasks = {5};
  receive(told);
  auto ids = [] {
    std::string ids;
    for (const auto& task : fightTasks()) ids += str(task.id, ' ');
    return ids;
  };
  // 1100 can be claimed, 5 has been, and 6 isn't reached yet. After its claim is granted 1100
  // joins the claimed ones, behind 5 by its id.
  EXPECT_EQ(ids(), "1100 5 6 ");
  claim(1100);
  EXPECT_EQ(ids(), "1100 5 6 ") << "none moves under the finger";
  receive(msg::GS2U_King1v1TaskAwardRet{0, 1100});
  EXPECT_EQ(ids(), "5 1100 6 ");
  EXPECT_EQ(gradeTasks()[1].state, TaskShown::doing);
  told.m_award_tasks = {5, 1100};
  receive(told);
  EXPECT_FALSE(fightsAreRed());
}

TEST_F(LadderRewards, FollowTheMonthAndTheLevelOfTheWorld) {
  const auto& champion = *LMatch1v1RankingData.Get(1);
  // OrderReward picks a set by the level of the world: 1 below 100, 2 from 100, 3 from 200. Award
  // entries count if they begin with that set, so 99 gives 911, 100 gives 1005 and 150, and 250
  // has none. Trophies begin with their month instead, hence 803 at all three levels.
  for (const auto& [level, expected] :
       {std::pair(99, "803x1 911x1 "), {100, "803x1 1005x30 150x4 "}, {250, "803x1 "}}) {
    worldLevel(level);
    EXPECT_EQ(idsOf(rewardsOfRow(champion)), expected) << level;
  }
  EXPECT_EQ(trophyOf(2), 813);
  EXPECT_EQ(idsOf(fightTasks()[0].rewards), "805x1 807x1 901x2 ");
}

TEST_F(LadderRewards, TheAuctionRunsEveryOtherDay) {
  std::string days;
  for (const auto& auction : WorldAuctionManager::auctions()) days += dateText("M-D ", auction.day);
  // Within a week the auctions lie two days apart, from one week to the next three. The last one,
  // 4-7, belongs to the next season.
  EXPECT_EQ(days, "3-3 3-5 3-7 3-10 3-12 3-14 3-17 3-19 3-21 3-24 3-26 3-28 4-7 ");
  EXPECT_TRUE(auctionIsRed());
  LadderRewardPanel.Open(auction);
  tick();
  EXPECT_EQ(read(panel, "Auction/Title"), "<color=#00F000>It runs now</color>");
  press(panel, "Btn_Auction");
  EXPECT_TRUE(sees("WorldBusinessPanel", "Runs"));
  press("WorldBusinessPanel", "Btn_Quit");
  // Today's auction is over, so the red dot goes and the title names the next day.
  atHour(13);
  tick(1);
  EXPECT_FALSE(auctionIsRed());
  EXPECT_EQ(read(panel, "Auction/Title"), "03-05, from 9 o'clock on");
}

TEST_F(LadderRewards, WhatIsAuctionedStaysWhereThePlayerSeesIt) {
  money(CurrencyType::boundDiamonds, 1000);
  LadderRewardPanel.Open(auction);
  tick();
  press(panel, "Btn_Auction");
  tellGoods({1, 2});
  // Goods 1 is gone from the second list. Its place stays empty of a bid button, and 2 keeps the
  // place where the player saw it instead of moving up.
  tellGoods({3, 2});  // sent again, as the player comes back
  EXPECT_FALSE(sees("WorldBusinessPanel", "Goods/0/Btn_Bid")) << "sold since";
  press("WorldBusinessPanel", "Goods/1/Btn_Bid");
  EXPECT_EQ(sent<msg::U2GS_cluster_auction_bid>().m_goods_id, 2);
}

TEST_F(LadderRewards, NobodyBidsForWhatHasJustComeToThatPlace) {
  money(CurrencyType::boundDiamonds, 1000);
  LadderRewardPanel.Open(auction);
  tick();
  press(panel, "Btn_Auction");
  tellGoods({1, 2});
  // Opened anew, the panel doesn't keep the earlier places, so goods 2 now stands where 1 was. A
  // tap that comes with the new list must not bid; a press after it does.
  press("WorldBusinessPanel", "Btn_Quit");
  press(panel, "Btn_Auction");
  tick();
  forgetSent();
  tellGoods({2, 1});  // others have bid meanwhile
  tapAgain("WorldBusinessPanel", "Lots/Goods/0/Btn_Bid");
  EXPECT_TRUE(sentNothing());
  press("WorldBusinessPanel", "Goods/0/Btn_Bid");
  EXPECT_EQ(sent<msg::U2GS_cluster_auction_bid>().m_goods_id, 2);
}

TEST_F(LadderRewards, AShareIsAskedForOnceTheAuctionHasBegun) {
  atHour(8.999);
  tick();  // before noon it is another day for this server: the season is asked for anew
  forgetSent();
  // The clock is put back, as the tick has moved it and the countdown below needs its 3.6 seconds.
  atHour(8.999);
  LadderRewardPanel.Open(auction);
  tick();
  press(panel, "Btn_Share");
  EXPECT_EQ(read(panel, "Share/Time"), "The next one begins in 0:0:3");
  tick(10);
  EXPECT_TRUE(sentNothing());
  tick(4);
  EXPECT_EQ(sent<msg::U2GS_cluster_auction_bonus>().m_open_action, 405);
  receive(msg::GS2U_cluster_auction_bonus{405, 900, 70, 1});
  EXPECT_NE(read(panel, "Share/Text").find("70"), std::string::npos);
  press(panel, "Share/Btn_Quit");
  // An answer that comes after the page was closed must not open it again.
  receive(msg::GS2U_cluster_auction_bonus{405, 900, 70, 1});
  EXPECT_FALSE(sees(panel, "Share")) << "nobody asks any more";

  press(panel, "Btn_Share");  // the auction is open: nothing shows before the answer
  EXPECT_FALSE(sees(panel, "Share"));
  tick(1);
  sent<msg::U2GS_cluster_auction_bonus>();
  // With a share of zero there is no page to show, just a float text.
  receive(msg::GS2U_cluster_auction_bonus{405, 900, 0, 0});
  EXPECT_FALSE(sees(panel, "Share"));
  EXPECT_FALSE(floatTexts().empty());
}

TEST_F(LadderRewards, LeadToNoTrophiesThatAreSwitchedOff) {
  LadderRewardPanel.Open(championsTab);
  tick();
  press(panel, "Btn_Trophies");
  EXPECT_TRUE(isOpen(panel));
  EXPECT_FALSE(floatTexts().empty());
}

TEST_F(LadderRewards, ThePlayersOwnPlaceIsTold) {
  // A place of -1 matches no row, so none may be marked. Rows 5 and 6 of the table are bands: rank
  // 8 falls into the first and 9 into the second. Rank 4 has no row of its own, and 0 and 17 lie
  // outside.
  for (const auto& [rank, place] : {std::pair(0, -1), {2, 1}, {4, -1}, {8, 3}, {9, 4}, {17, -1}}) {
    auto told = season();
    told.m_rank = rank;
    receive(told);
    LadderRankRewardPanel.Open();
    tick();
    for (int64_t i = 0; i < 6; ++i)
      EXPECT_EQ(sees(check, str("Bands/List/", i, "/Mine")), i == place) << rank << ' ' << i;
    press(check, "Btn_Quit");
  }
}

TEST_F(LadderRewards, KingsOfOnePlaceStandInOneLineOrInAList) {
  auto told = season();
  told.m_king_tops = {{1, "Oak", "Ann", 1}, {2, "Elm", "Bo", 0}, {2, "Ash", "Cy", 0}};
  // Four kings are too many for a line and go to a list, so the line of that place is hidden. Two
  // still share one, with the server's name before each player.
  for (const char* name : {"D", "E", "F", "G"}) told.m_king_tops.push_back({3, "Fir", name, 0});
  receive(told);
  LadderRewardPanel.Open(serversTab);
  tick();
  EXPECT_EQ(read(panel, "Places/0/Kings"), Markup::inSexColour(1, "Ann") + "\t[Oak]");
  EXPECT_EQ(
      read(panel, "Places/1/Kings"),
      str("[Elm]", Markup::inSexColour(0, "Bo"), "\t[Ash]", Markup::inSexColour(0, "Cy")));
  EXPECT_FALSE(sees(panel, "Places/2/Kings"));
  EXPECT_EQ(read(panel, "Places/2/List/3"), Markup::inSexColour(0, "G") + "[Fir]");

  const Node area = ScriptCallHost::FindUISceneByName(panel).child("Area");
  const Vector3 place{50, 60, 0};
  area.child("Places/1").setPosition(place);
  press(panel, "Places/1/Btn_Buff");
  EXPECT_EQ(area.child("Buff/Tip").position(), place) << "its buff is told above it";
}

TEST_F(LadderRewards, ReportsTellWhoAttackedAndWhoWon) {
  const int64_t me = PlayerInfo::me().id;
  LadderHistoryPanel.Open(own);
  tick();
  EXPECT_EQ(sent<msg::U2GS_King1v1GetRecord>().m_type, 1);
  msg::GS2U_King1v1GetRecordRet reply{
      .m_type = 1, .m_records = {fight(1, 0, 0, me, 71), fight(2, 0, 0, 72, me)}};
  // Result 1 means that the attacker won. The player attacked in the first fight and so won it,
  // but was attacked in the second and lost.
  reply.m_records[0].m_result = 1;
  reply.m_records[1].m_result = 1;
  reply.m_records[1].m_attacker.m_rank = 9;
  receive(reply);
  EXPECT_EQ(column(report, "Own", "State"), "Attacked|Defended");
  EXPECT_EQ(column(report, "Own", "Result"), "Won|Lost");
  EXPECT_EQ(column(report, "Own", "Rank"), "Their rank: none|Their rank: 9");

  auto told = season(7);
  told.m_rounds = {
      fight(1, 1, 1, 71, 72), fight(2, 1, 2, 73, 0), fight(3, 1, 3, 74, 75), fight(4, 2, 1, 71, 74)};
  // The fights that have ended are listed, the latest first: 4 and then 1. Fight 2 has an end but
  // nobody as opponent, and fight 3 has no end, so both are left out. All this comes from the
  // season, which is why nothing is sent.
  told.m_rounds[0].m_end_time = 50;
  told.m_rounds[1].m_end_time = 60;
  told.m_rounds[3].m_end_time = 70;
  receive(told);
  press(report, "Btn_Quit");
  forgetSent();
  LadderHistoryPanel.Open(knockout);
  tick();
  EXPECT_EQ(column(report, "Knockout", "Round"), "Round of 16|Round of 32");
  EXPECT_TRUE(sentNothing());
}

}  // namespace
