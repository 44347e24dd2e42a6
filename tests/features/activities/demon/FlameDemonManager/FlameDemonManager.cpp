/*
 * Tests the timed demon fight from its announcement to its rewards. The fixture sets the clock to
 * an hour before the start, logs in and opens the function; tests then move the time with at() and
 * play the server with receive(). The hours sent by tellHours() matter to most of what follows:
 * the screen waits for them, the ranking beside the fight needs them, and their world level and
 * server type choose the reward rows. Outgoing messages are taken one by one with sent(), so
 * sentNothing() proves that no further one was made.
 */
#include "features/activities/demon/FlameDemonManager/FlameDemonManager.h"

#include "core/timer.h"
#include "schema/ServerValueManager.h"
#include "shared/activities/ServerSwitchManager.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "tests/LoggedIn.h"

using namespace FlameDemonManager;

namespace {

// Later tests count on from this Monday: hour 44 is 20:00 on Tuesday and hour 68 is 20:00 on
// Wednesday.
constexpr int64_t hour = 3600, midnight = 1'772'409'600, starts = midnight + 20 * hour;  // on a Monday
constexpr int64_t gate = 1410001, elsewhere = 2370001;

struct FlameDemon : LoggedIn {
  FlameDemon() {
    table("Mapsetting", "ID MapAi\n2000000 999\n1410001 14\n2370001 25");
    table("MapAISetting", "ID Type AreaShow7\n14 0 3\n25 0 3");
    // 72000 and 73800 are 20:00 and 20:30 in seconds of the day, on weekdays 1 and 3.
    table("FunctionFore", "ID Oder TimeStart TimeEnd Week WeekUnite\n23 1 72000 73800 [1,3] [2]");
    table("globalSetup", "ID Param\nWorldBoss_PreTime 120\nCommon_QuitTime 45");
    table("Openaction", "ID Name\n23 Demon");
    table("DungeonBaseNew", "ID EntryCond\n1410001 [[1,1,81]]");
    // Rows of server type 1 are there to be passed over, as tellHours() names type 2. The row for
    // level 90 must not reach players below that level.
    table(
        "YanMoStageAward",
        "PersonLevel ServerType Stage StageDamage YanMoStageAward\n"
        "50 2 1 100 [[0,1,301,0,1]]\n50 2 2 200 [[0,1,302,0,2],[0,1,303,0,3]]\n"
        "50 1 1 10 [[0,1,399,0,9]]\n90 2 1 5000 [[0,1,309,0,9]]");
    for (auto key : {"Yanmo_Demon", "Yanmo_TooStrong", "Yanmo_Missing"}) text(key, "{0}!");
    text("即将开始", "soon"), text("已经开始", "now"), text("点击前往", "go"), text("{0}分{1}秒", "{0}:{1}");
    // The clock is set before the login, so that the session starts while the fight is still
    // closed.
    at(19 * hour);
    logIn();
    opens({23});
    ServerSwitchManager::setSwitch(104, true);
    forgetSent();
  }

  // Sets the server's time and the local clock together, then lets one second pass. What a test
  // sees is therefore one second later than the number it gave.
  void at(int64_t second) {
    timer::set_cur_ser_time(double(midnight + second));
    headless::clock::set(double(midnight + second));
    tick(1);
  }
  // Plays the server's answer about today's fight. World level 60 and boss level 70 differ, so a
  // mix-up of the two would show in the rewards.
  void tellHours() {
    receive(msg::GS2U_RequesYanMoInfoRet{
        .m_boss_level = 70,
        .m_server_type = 2,
        .m_start_time = starts,
        .m_end_time = starts + 1800,
        .m_worldLevel = 60});
    tick();
    tick();
  }
};

TEST_F(FlameDemon, TheStripCountsDownToTheFight) {
  // Joins the state and time columns of the menu's entries and removes the separators, which
  // leaves the text of the one entry that has any.
  auto strip = [this] {
    std::string all =
        str(column("MainMenuPanelDy", "Entries", "ActiveStateText"), ' ',
            column("MainMenuPanelDy", "Entries", "TimeText"));
    std::erase(all, '|');  // other buttons say nothing
    return std::string(trimmed(all));
  };
  EXPECT_EQ(strip(), "");
  at(20 * hour);
  EXPECT_EQ(strip(), "soon 1:59");
  // With the second that at() adds, this is exactly the 120 of WorldBoss_PreTime, when the wait
  // turns into the fight.
  at(20 * hour + 119);
  EXPECT_EQ(strip(), "now go");
  at(20 * hour + 1800);
  EXPECT_EQ(strip(), "");
  at(44 * hour + 5);
  EXPECT_EQ(strip(), "") << "not on a Tuesday";
  at(68 * hour);
  EXPECT_EQ(strip(), "soon 1:59") << "on Wednesday again";
}

TEST_F(FlameDemon, ItsScreenOpensForWhoeverWantedIt) {
  int back = 0;
  openOnceTold([&] { ++back; });
  // A request from elsewhere must not replace the wish to open the screen that is still waiting
  // for its answer.
  askSchedule();  // the assistant asks as well
  tellHours();
  EXPECT_TRUE(isOpen("YanmoMainModelPanel"));
  EXPECT_EQ(read("YanmoMainPanel", "Hours"), "03-02 20:00-20:30");
  press("YanmoMainPanel", "Btn_Enter");
  EXPECT_EQ(floatTexts(), "81!") << "the level is missing";
  press("YanmoMainPanel", "Btn_Quit");
  tick();
  EXPECT_FALSE(isOpen("YanmoMainModelPanel"));
  EXPECT_EQ(back, 1);
  // The wish was used up by the first answer, so the same message now only updates the hours.
  tellHours();
  EXPECT_FALSE(isOpen("YanmoMainPanel")) << "nobody asked";

  openOnceTold([&] { ++back; });
  // Changing the map drops the wish, and the late answer must not cover the new map with a screen.
  enter(elsewhere);
  tellHours();
  EXPECT_FALSE(isOpen("YanmoMainPanel")) << "the player has gone on";

  EXPECT_EQ(startsAt(), starts);
  // One second past midnight the known start belongs to yesterday, and 0 says that none is known.
  at(24 * hour + 1);
  EXPECT_EQ(startsAt(), 0) << "the next one has to be asked for";
}

TEST_F(FlameDemon, WhoeverMayEntersOnce) {
  // Level 81 is just what EntryCond asks for.
  receive(msg::PlayerBaseInfo{.m_id = 1, .m_name = "Mira", .m_career = 1004, .m_level = 81});
  openOnceTold();
  tellHours();
  forgetSent();
  EXPECT_TRUE(sees("YanmoMainPanel", "Btn_Guide")) << "not there today";
  press("YanmoMainPanel", "Btn_Enter");
  // The first press waits for an answer, so the second must not send another request.
  press("YanmoMainPanel", "Btn_Enter");
  sent<msg::U2GS_YanMoRequestEnterMap>();
  EXPECT_TRUE(sentNothing());
  // A refusal keeps the screen open and makes the button work again.
  receive(msg::GS2U_RequestEnterMapResult{.m_result = 9, .m_mapDataID = gate});
  EXPECT_TRUE(isOpen("YanmoMainPanel"));
  press("YanmoMainPanel", "Btn_Enter");
  sent<msg::U2GS_YanMoRequestEnterMap>();

  // Index 46 holds the day of the last practice run. Today's midnight there means that it has been
  // done, and the reopened screen no longer offers it.
  receive(msg::GS2U_VariantDataSet{.m_variant_type = 2, .m_info_list = {{46, midnight}}});
  FlameDemonMainPanel.Close();
  FlameDemonMainPanel.Open({});
  tick();
  EXPECT_FALSE(sees("YanmoMainPanel", "Btn_Guide"));
}

TEST_F(FlameDemon, BesideTheFightTheRankingShowsOnceItHasBegun) {
  at(20 * hour + 100);
  receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = gate});
  tick(1);  // the server hasn't told the hours, as after a lost connection
  sent<msg::U2GS_RequesYanMoInfo>();
  // About 132 seconds past the hour, so the 120 of waiting are over; the ranking stays away
  // because no hours are known.
  tick(30);
  EXPECT_TRUE(sees("BattleScenceTeamPanel", "YanmoBattlePanel")) << "its hours haven't come";
  tellHours();
  tick(1);
  EXPECT_TRUE(sees("BattleScenceTeamPanel", "YanmoOmenRankPanel"));
  press("BattleScenceTeamPanel", "Btn_Battle");
  // The same news again must not turn the page back after the player has chosen one.
  tellHours();
  tick(1);
  EXPECT_FALSE(sees("BattleScenceTeamPanel", "YanmoOmenRankPanel"))
      << "the player has turned to the other page";
  press("BattleScenceTeamPanel", "Btn_Team");

  // Type 1 belongs to the view beside the fight. Its players come from m_rank_list_up, so Una from
  // the other list does not appear.
  receive(msg::GS2U_YanMoHurtRankSync{
      .m_type = 1,
      .m_rank_list = {{.m_rank = 1, .m_name = "Una"}},
      .m_rank_list_up =
          {{.m_rank = 1, .m_name = "Tom", .m_damage = 300}, {.m_rank = 2, .m_name = "Mira", .m_damage = 150}},
      .m_my_rank = 2,
      .m_my_damage = 150,
      .m_guild_rank_list = {{.m_rank = 1, .m_name = "Owls", .m_damage = 900}}});
  EXPECT_EQ(column("YanmoOmenRankPanel", "Players/List", "Name"), "Tom|Mira");
  EXPECT_EQ(column("YanmoOmenRankPanel", "Guilds/List", "Value1"), "900");
  // The next stage is at 200 damage and the player has 150, which leaves 50.
  EXPECT_EQ(read("StageAwardPanel", "News"), "50!");
  EXPECT_TRUE(ranks().hunters.empty()) << "that of the screen is another one";
}

TEST_F(FlameDemon, ItEndsWithARankingAndAWayOut) {
  enter(gate);
  tellHours();
  forgetSent();
  // The result carries the items but no ranking, so the code asks for one; the answer comes as
  // type 2 and opens the end panel.
  receive(msg::GS2U_YanMoResult{.m_items = {{.m_item_id = 301, .m_count = 4}}});
  EXPECT_EQ(sent<msg::U2GS_RequestYanMoRank>().m_type, 4);
  const msg::GS2U_YanMoHurtRankSync end{
      .m_type = 2, .m_rank_list = {{.m_rank = 1, .m_name = "Mira", .m_battle_value = 77}}, .m_my_rank = 1};
  receive(end);
  tick();
  EXPECT_EQ(column("YanmoBattleEndPanel", "Ranks/List", "Value2"), "77");
  press("YanmoBattleEndPanel", "Btn_Quit");
  sent<msg::U2GS_RequestEnterMap>();
  receive(msg::GS2U_RequestEnterMapResult{.m_result = 9});
  EXPECT_TRUE(isOpen("YanmoBattleEndPanel"));
  // One second more than Common_QuitTime. The refused request did not stop the countdown, which
  // asks to leave once more.
  tick(46);
  sent<msg::U2GS_RequestEnterMap>();
  enter(elsewhere);
  EXPECT_FALSE(isOpen("YanmoBattleEndPanel"));

  // The same ranking reaches a player who is already outside. Quitting then just closes the panel,
  // because a request would take them off an unrelated map.
  receive(end);
  tick();
  forgetSent();
  press("YanmoBattleEndPanel", "Btn_Quit");
  EXPECT_FALSE(isOpen("YanmoBattleEndPanel"));
  EXPECT_TRUE(sentNothing()) << "this map has nothing to do with it";
}

TEST_F(FlameDemon, AStageRewardGoesByThePlayersOwnLevel) {
  tellHours();
  // Stage 2 gives items 302 and 303, of which the panel shows the first.
  receive(msg::GS2U_YanMoStageAward{.m_stage = 2});
  tick();
  EXPECT_TRUE(isOpen("CommonGetGoodsPanel"));
  EXPECT_EQ(headless::show().find("303"), std::string::npos) << "the first one alone";
  receive(msg::GS2U_YanMoStageAward{.m_stage = 3});
  EXPECT_TRUE(logged("没有对应阶段奖励数据 stage == 3"));

  // The row used is that of the highest level not above the player's: 49 has none, 89 still takes
  // 50, and 90 takes its own. A stage reached exactly counts as done, so 100 damage leads on to
  // 200 and 200 to nothing.
  EXPECT_FALSE(nextStage(49, 500));
  EXPECT_EQ(nextStage(50, 99), 100);
  EXPECT_EQ(nextStage(89, 100), 200);
  EXPECT_FALSE(nextStage(89, 200));
  EXPECT_EQ(nextStage(90, 200), 5000);
}

TEST_F(FlameDemon, RewardsAreThoseOfTheWorldsLevelOnThisKindOfServer) {
  std::string places =
      "WorldLevel ServerType RankMin RankMax Index YanMoRankAward EquipShow BoxShow AuctShow";
  // Makes rows for world levels 5 to 65 whose item count is their number. Level 60 is the twelfth,
  // so 1005x12 proves that neither a neighbour nor the last row was taken.
  for (int64_t level = 1; level <= 13; ++level)
    places +=
        str("\n", level * 5, " 2 1 1 a", level, " [[0,2,5,0,", level,
            "]] [[1004,801,3,2,1],[1005,802,3,2,1]] [[0,701,1]] [[0,601,0]]");
  table(
      "YanMoRankAward",
      places + "\n60 2 4 9 b [[0,1,305,0,6]] [] [[0,702,1]] []\n60 1 1 1 c [[0,1,399,0,1]] [] [] []");
  table(
      "YanMoKLAward",
      "WorldLevel ServerType AwardType Index YanMoKLAward\n1 2 2 a [[0,1,306,0,1]]\n1 2 1 b "
      "[[0,1,307,0,1]]\n1 1 1 c [[0,1,399,0,1]]");
  tellHours();
  std::string all;
  for (const Reward& reward : allRewards()) {
    for (const auto& item : reward.items) all += str(item.m_itemId, "x", item.m_itemNum, " ");
    for (const auto& item : reward.auctioned) all += str("(", item.m_itemId, ") ");
    all += "| ";
  }
  // The order is places first, then the kill reward of type 1, the stages by damage and the reward
  // of type 2. Item 399 stands in the rows of the other server type and must not appear.
  EXPECT_EQ(all, "1005x12 801x0 701x0 (601) | 305x6 | 307x1 | 301x1 | 302x2 303x3 | 306x1 | ");
}

TEST_F(FlameDemon, ADetourFromItsRewardsLeadsBackToThem) {
  table("YanMoKLAward", "WorldLevel ServerType AwardType Index YanMoKLAward\n1 2 2 a [[0,1,306,0,1]]");
  table("Item", "ID Name GetWay\n306 Bow [7]");
  table("Jump", "ID OpenAction\n7 182");
  // Item 306 leads through jump 7 to function 182, which has to be open for the detour to be
  // possible.
  opens({23, 182});
  int back = 0;
  openOnceTold([&] { ++back; });
  tellHours();
  press("YanmoMainPanel", "Btn_Rewards");
  tick();
  press("YanmoRewardPanel", "Bow x1");
  // The detour closes the screens and brings them back. The callback given to openOnceTold has to
  // survive this and still run just once, at the final quit.
  goForItemAndBack();
  tick();
  press("YanmoRewardPanel", "Btn_Quit");
  EXPECT_TRUE(isOpen("YanmoMainModelPanel"));
  press("YanmoMainPanel", "Btn_Quit");
  EXPECT_EQ(back, 1);
}

TEST_F(FlameDemon, KillsAreListedRewardByReward) {
  msg::GS2U_YanMoKillRankSync news;
  for (int64_t i = 0; i < 17; ++i)
    news.m_ranks.push_back(
        {.m_time = starts + i,
         .m_serverName = "Pines",
         .m_player_name = "Tom",
         .m_awards = {{.m_item_id = 301}, {.m_item_id = 302}, {.m_item_id = 303}}});
  // Tom's 17 kills with three rewards each make 51 lines, so the limit of 50 is reached before
  // Una's, the last in the message. Her kill is the latest, yet the list begins with starts + 16.
  news.m_ranks.push_back({.m_time = starts + 99, .m_player_name = "Una"});
  receive(news);
  ASSERT_EQ(killPrizes().size(), 50);
  EXPECT_EQ(killPrizes()[0].m_time, starts + 16);
  EXPECT_EQ(killPrizes()[0].m_awards.size(), 1);

  FlameDemonRankPanel.Open();
  tick();
  press("YanmoRankPanel", "btn_3");
  // Kills without rewards get a line too, the latest first. The opening bracket in a name is
  // swapped for a wide one, so the label can't take it for markup.
  receive(msg::GS2U_YanMoKillRankSync{
      {{.m_time = 5, .m_serverName = "Pines", .m_player_name = "Una"},
       {.m_time = 7, .m_player_name = "<b>Tom"}}});
  EXPECT_EQ(column("YanmoRankPanel", "Kills/List", "Name"), "＜b>Tom|Una");
  receive(msg::GS2U_YanMoLuckRankSync{{{.m_time = 5, .m_player_name = "Ida"}}});
  EXPECT_TRUE(sees("YanmoRankPanel", "Kills")) << "what the player looks at stays";
  DungeonManager::forgetAccount();
  EXPECT_TRUE(killPrizes().empty() && luckyPrizes().empty());
}

TEST_F(FlameDemon, ANoticeTellsWhatThePlayerWonAlone) {
  auto wins = [&](int64_t kind, int64_t level) {
    receive(msg::GS2U_YanMoRewardNotice{
        .m_type = kind, .m_boss_lv = level, .m_items = {{.m_item_id = 301, .m_count = 2}}});
    tick();
  };
  // Kind 3 comes first and would show 60 if it opened the kill panel. Kind 1 waits behind an
  // earlier notice of its own kind, while kind 2 has a panel of its own and opens beside it.
  wins(3, 60);
  wins(1, 61);
  wins(1, 62);
  wins(2, 63);
  EXPECT_EQ(read("YanmoKillRewardPanel", "Demon"), "61!") << "one at a time";
  EXPECT_EQ(read("YanmoLuckyRewardPanel", "Demon"), "63!");
}

}  // namespace
