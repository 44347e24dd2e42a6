/*
 * Checks the screens beside the duel's main screen: tasks and daily reward, the season's rewards,
 * and past duels. The fixture fills small tables and logs in; holds then reports the player's
 * office, which the reward screens need before they open. Tests open a panel, hand it the server's
 * answer and compare its rows, with refused claims tried before granted ones where that matters.
 */
#include "features/duels/DuelManager.h"
#include "schema/DuelHistoryPanel.h"
#include "schema/ServerValueManager.h"
#include "schema/WorldServer.h"
#include "tests/LoggedIn.h"

namespace {

using namespace DuelManager;

// The screens that open from the main screen of duels: tasks, rewards and past fights.
struct BesideDuel : LoggedIn {
  BesideDuel() {
    table("globalSetupText", "ID Param2\nFight1V1_Score [[20,10,5]]\n");
    table(
        "Fight1V1Base",
        "ID Name Photo Photo1 Param3 OrderReward Award QuarterAward\n1 exit a 1 0 [[0,1,1]] "
        "[[1,0,1,301,1,4]] [[1,0,1,302,1,7]]\n2 CANCEL b 2 100 [[0,1,1]] [] []\n");
    table(
        "Fight1V1Task",
        "ID CondPara OrderReward Hierarchy Award AwardBoxNewTwo\n1 [0,2] [] [] [] []\n10 [0,5] [] [] [] []\n"
        "11 [0,6] [] [] [] []\n12 [0,7] [] [] [] []\n15 [0,8] [] [] [] []\n");
    table(
        "Fight1V1Ranking",
        "ID CondPara OrderReward Award TitleID\n1 1 [[0,1,2]] [] [[1,7001],[2,7002]]\n2 5 [[0,1,2]] [] []\n");
    table("title", "ID Icon\n7001 Titles/A\n7002 Titles/B\n");
    table("Item", "ID Name\n301 Honey\n302 Salt\n");
    logIn();
    receive(msg::GS2U_VariantDataSet{.m_variant_type = 3, .m_info_list = {{.m_index = 16, .m_value = 50}}});
    forgetSent();
  }
  // The score of 90 lies below the 100 points of office 2, and rank 3 falls into the first band of
  // places, 1 to 4.
  void holds(int64_t office) {
    receive(msg::GS2U_GetOneFightRet{.m_office = office, .m_score = 90, .m_rank = 3});
  }
};

TEST_F(BesideDuel, TasksAreSortedOnce) {
  const std::string_view panel = "Fight1V1TaskPanel";
  holds(1);
  msg::GS2U_OneFightRingAttainmentRet told{{{1, 9}, {10, 1}, {11, 6}, {12, 7}, {15, 8}}};
  // Marks tasks 12 and 15 as claimed. Task 11 is reached, 6 of 6, and leads; task 10 stands at 1
  // of 5 and follows; the claimed ones come last.
  told.m_infoList[3].m_isAward = told.m_infoList[4].m_isAward = 1;
  receive(told);
  DuelTaskPanel.Open();
  press(panel, "Btn_Tasks");
  EXPECT_EQ(column(panel, "List", "Text"), "Duels fought: 6|Duels fought: 5|Duels fought: 8|Duels fought: 7");
  press(panel, "List/0/Btn_Claim");
  EXPECT_EQ(sent<msg::U2GS_GainOneFightRingAttainment>().m_attainmentDataID, 11);
  receive(msg::GS2U_GainOneFightRingAttainmentRet{.m_attainmentDataID = 11});
  // Same order as before the claim: the row changes to claimed but isn't sorted to the end while
  // the panel is open.
  EXPECT_EQ(column(panel, "List", "Text"), "Duels fought: 6|Duels fought: 5|Duels fought: 8|Duels fought: 7");
  EXPECT_TRUE(sees(panel, "List/0/Claimed"));
  floatTexts();
}

TEST_F(BesideDuel, AnOfficeBringsARewardEachDay) {
  const std::string_view panel = "Fight1V1TaskPanel";
  holds(0);
  DuelTaskPanel.Open();
  EXPECT_EQ(read(panel, "Daily/None"), "There is nothing to take.");
  // Without an office the button can't be pressed at all, and press throws. Office 1 has a daily
  // reward in its row, so the same press works below.
  EXPECT_THROW(press(panel, "Daily/Btn_Claim"), std::exception);
  holds(1);
  receive(msg::GS2U_OneFightRingAttainmentRet{});
  EXPECT_FALSE(sees(panel, "Daily/None"));
  press(panel, "Daily/Btn_Claim");
  sent<msg::U2GS_GainOneFightDailyAward>();
  // A refusal must leave the reward unclaimed; just the answer without an error marks it.
  receive(msg::GS2U_GainOneFightDailyAwardRet{.m_result = 5});
  EXPECT_FALSE(sees(panel, "Daily/Claimed"));
  receive(msg::GS2U_GainOneFightDailyAwardRet{});
  EXPECT_TRUE(sees(panel, "Daily/Claimed"));
  floatTexts();
}

TEST_F(BesideDuel, TheSeasonRewardsPlacesAndOffices) {
  const std::string_view panel = "Fight1V1wardPanel";
  holds(1);
  DuelRewardPanel.Open();
  // A band ends one before the next row's CondPara, so 1 and 5 give ranks 1 to 4. Only the first
  // row has titles, hence the single title image.
  EXPECT_EQ(column(panel, "Places/List", "Range"), "Ranks 1 to 4|From rank 5 on");
  EXPECT_TRUE(sees(panel, "Places/List/0/Mine"));
  EXPECT_TRUE(sees(panel, "Places/List/0/TitleImage"));
  EXPECT_FALSE(sees(panel, "Places/List/1/TitleImage"));
  press(panel, "Btn_Offices");
  EXPECT_EQ(column(panel, "Offices/List", "Range"), "From 100 points on|0 to 99 points");
  EXPECT_TRUE(sees(panel, "Offices/List/1/Mine"));
  // Salt x7 is the QuarterAward of office 1. Honey x4, its daily Award, would show that the wrong
  // column was read.
  EXPECT_NE(headless::show().find("\"You will get\": [Salt x7] Bound *"), std::string::npos);
}

TEST_F(BesideDuel, PastDuelsNameTheRival) {
  const std::string_view panel = "Fight1v1History";
  // The panel asks for its history again at every opening, so this is called after each Open. The
  // rows keep the order of the answer, and their results 2, 1 and 0 stand for a draw, a defeat and
  // a victory, worth 10, 5 and 20 points.
  auto tells = [this] {
    tick();
    sent<msg::U2GS_GetOneFightHistory>();
    receive(msg::GS2U_GetOneFightHistoryRet{
        {{100, 2, "12_Alpha", "<Bob"}, {300, 1, "", "Tom"}, {200, 0, "9_Beta", "Anna"}}});
  };
  DuelHistoryPanel.Open();
  tells();
  EXPECT_EQ(
      column(panel, "List", "Text"),
      "Neither you nor ＜Bob won. Points: 10|Tom defeated you. Points: 5|You defeated Anna. Points: 20");
  press(panel, "Btn_Quit");
  // Once a world server is known, rivals are named with the number before the underscore of their
  // server: "12_Alpha" gives [12]. Tom's server is empty, so he gets no number. The "<" in a name
  // is shown as a wide sign in both cases.
  receive(msg::GS2U_WorldServerForeShowInfo{.m_state = 2});
  DuelHistoryPanel.Open();
  tells();
  EXPECT_EQ(
      column(panel, "List", "Text"),
      "Neither you nor [12][＜Bob] won. Points: 10|[Tom] defeated you. Points: 5|"
      "You defeated [9][Anna]. Points: 20");
}

}  // namespace
