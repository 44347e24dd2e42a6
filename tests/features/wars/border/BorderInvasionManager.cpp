/*
 * Tests the state behind the border war without its main screen: seasons, reward tracks,
 * purchases, invitations, reports, the ways to a border, and the screens of the two fights. The
 * fixture fills the tables and opens the functions but starts no season, so a test that needs one
 * calls season first. Messages play the server's part, at moves the clock, and enter stands for a
 * change of map. Much of it is about order: an answer may come before or after the news that
 * belongs to it, and a walk that was asked for must be forgotten once it can't happen. Ways are
 * read from the move and fly requests made to the host.
 */
#include "features/wars/border/BorderInvasionManager.h"

#include "core/timer.h"
#include "features/rankings/RankingManager.h"
#include "features/wars/storm/StormCityManager.h"
#include "headless/Clock.h"
#include "headless/GameStates.h"
#include "host/PlayerPrefs.h"
#include "schema/DungeonManager.h"
#include "schema/GameMessageManager.h"
#include "schema/PlayerInfo.h"
#include "schema/ServerSwitchManager.h"
#include "schema/ServerValueManager.h"
#include "schema/WorldServer.h"
#include "shared/activities/Schedule.h"
#include "shared/buying/ShopManager.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "tests/Game.h"
#include "tests/tapAgain.h"

using namespace BorderInvasionManager;

namespace {

constexpr int64_t hour = 3600, day = 24 * hour, midnight = 1'772'409'600;  // as a Monday begins
constexpr int64_t ours = 12, ally = 14, third = 15, stranger = 16, demonSquare = 2370001;
constexpr char fight[] = "BorderInvasionBattleUI", snatch[] = "BorderDuoBaoBattleUI";

struct Border : InGame {
  Border() {
    // Bosses come 600 seconds after a battle begins. The rows of MonsterBorn are numbered and
    // stand in reverse, so their order has to come from the number. A curse shows from 40 on.
    table(
        "BorderBattleBase",
        "ID InitialTime Monster MonsterBorn MonsterAttr CursedLimit SeasonLimit\n"
        "2109001 600 [[1,71],[2,72]] [[2,30.5,31,90],[1,10,11.5,0]] [[1,0,0,0,0,300],[2,0,0,0,1,10]] 40 3");
    // Collecting starts 30 seconds after its window opens, and the first of the places, 7, 8, is
    // where the button leads.
    table("BorderCollBase", "ID InitialTime CollectionAera\n2109001 30 [[7,8],[1,1]]");
    // Pairs of a score and what it adds, in hundredths of a percent, highest first.
    table("BorderTreasuryBase", "ID DropAdd Frequency\n2109002 [[3000,2000],[1000,550]] 3");
    // The thresholds tell which rows were picked: 5 and 6 are those of world level 0, 100 and 250
    // those of 100, 7 that of 150, and 8 and 9 belong to season 2.
    table(
        "BorderRankAward",
        "WorldLevel Season Rank CommonAward HighAward Mark\n"
        "0 3 5 [] [] 0\n0 3 6 [] [] 0\n100 3 100 [] [] 0\n100 3 250 [] [] 1\n"
        "150 3 7 [] [] 0\n0 2 8 [] [] 0\n100 2 9 [] [] 0");
    table("BorderMertialAward", "WorldLevel Season Mertial CommonAward HighAward Mark\n0 3 40 [] [] 0");
    // Row 1 sells 50 conquest points, row 2 sells 70 honor points.
    table("BorderBuyPoint", "ID PointNum Type\n1 50 [0,20]\n2 70 [0,30]");
    // Rank 4 calls others for 5 of currency 0 and then waits 90 seconds. Rank 5 pays two of item
    // 301 and has no wait.
    table(
        "BorderMilitary",
        "ID Name ClumpYN ClumpConsume ClumpCD ConveningAt\n1 Recruit 0 [] 0 0\n4 Captain 1 [[1,2,0,5]] 90 "
        "1\n5 Major 1 "
        "[[1,1,301,2]] 0 0");
    table("BorderShop", "ID ShopID\n1 91\n2 92");
    table("MonsterBase", "ID Name\n71 Troll\n72 Ogre");
    // Battles run from 12:00 to 12:30 and 20:00 to 20:30, collecting from 50000 to 50600, and the
    // snatch from 10:00 to 10:30.
    table(
        "FunctionFore",
        "ID Oder TimeStart TimeEnd Week WeekUnite\n330 1 43200 45000 [1,2,3,4,5,6,7] [1,2,3,4,5,6,7]\n"
        "330 2 72000 73800 [] []\n332 1 50000 50600 [1,2,3,4,5,6,7] [1,2,3,4,5,6,7]\n"
        "333 1 36000 37800 [1,2,3,4,5,6,7] [1,2,3,4,5,6,7]");
    PlayerPrefs::SetInt("ServerID", ours);
    opens({319, 330, 332, 333});
    receive(msg::GS2U_WorldServerForeShowInfo{.m_state = 9});
    receive(msg::GS2U_ActivityOpenList{.m_activity_list = {{262}, {441}, {444}}});
    receive(
        msg::GS2U_dragon_city_info_more{.m_more_list = {{ours, 3}, {ally, 3}, {third, 3}, {stranger, 4}}});
    at(19 * hour);
    forgetSent();
  }

  // Sets the server's time and the headless clock together, as a gap between them would make
  // countdowns disagree. Seconds count from Monday's midnight, so day + 8 * hour is Tuesday at
  // 8:00. The time is set again after the ticks, which leaves it exactly at the wanted second.
  void at(int64_t second) {
    const auto set = [](double now) {
      timer::set_cur_ser_time(now);
      headless::clock::set(now);
    };
    set(double(midnight + second) - 1.5);  // lets screens that look once a second do so
    tick(1), tick(1);
    set(double(midnight + second));
  }
  // Starts a season that began yesterday and has twenty days left; without arguments it is the
  // third, at world level 120.
  void season(int64_t number = 3, int64_t worldLevel = 120) {
    receive(msg::GS2U_border_war_season_info{midnight - day, midnight + 20 * day, worldLevel, number});
    forgetSent();
  }
  // Writes a track as its thresholds, with a plus after those taken: "100+ 250 ".
  static std::string steps(Points points) {
    std::string all;
    for (const auto& step : track(points).steps) all += str(step.threshold, step.taken ? "+ " : " ");
    return all;
  }

  // The border's server is told before the map, as the client has to know whose border it enters.
  // What the arrival asks for is forgotten.
  void enter(int64_t map, int64_t border = 0) {
    if (border) receive(msg::GS2U_player_enter_server_id{.m_server_id = border});
    receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = map});
    tick();
    tick();
    forgetSent();
  }
  void reply(std::string_view answer) {  // presses a button of the open question
    tick();
    press("NewConfirm", answer);
  }
  // Takes the whole record of host requests, so a second call sees just what came after. Requests
  // other than moves and flights are dropped.
  static std::string ways() {
    std::string all;
    for (const auto& asked : std::exchange(headless::scene().hostRequests, {}))
      if (asked.starts_with("MoveTo") || asked.starts_with("FlyTo")) all += asked + ";";
    return all;
  }
};

// Seasons

TEST_F(Border, ASeasonBringsTheRewardsOfItsWorldLevel) {
  // A season numbered 0 counts as the first.
  season(0);
  EXPECT_EQ(seasonNumber(), 1);
  season(5);
  EXPECT_EQ(seasonNumber(), 5);
  // World level 120 takes the rows of 100, the highest that it reaches; 150 is too high. At 99 the
  // rows of 0 are left.
  EXPECT_EQ(steps(conquest), "100 250 ") << "later seasons use the last one's";
  EXPECT_EQ(steps(honor), "40 ");
  season(3, 99);
  EXPECT_EQ(steps(conquest), "5 6 ");
  season(2, 100);
  EXPECT_EQ(steps(conquest), "9 ");
  EXPECT_EQ(steps(honor), "");
}

TEST_F(Border, EachSeasonHasAShopUnderOneRowOfTheCatalogue) {
  table("ShopShow", "ID Type\n37 1\n50 2");
  auto asksFor = [&](int64_t shopId) {
    ShopManager::askForStock(shopId, {});
    return sent<msg::U2GS_ShopDataList>().m_shopID;
  };
  // Row 37 is of type 1 and stands for the season's shop, so in season 2 its stock is asked for as
  // 92. Row 50 keeps its own ID.
  season(2);
  EXPECT_EQ(asksFor(37), 92);
  EXPECT_EQ(asksFor(50), 50);
  // BorderShop has no ninth season, and unlike the rewards the shop doesn't fall back to an
  // earlier one. Row 37 is then asked for as itself.
  season(9);
  EXPECT_EQ(asksFor(37), 37);
  // The other way round, a season's shop leads to the catalogue row that it hides behind.
  EXPECT_EQ(ShopManager::rowOf(91)->ID, 37);
  EXPECT_EQ(ShopManager::rowOf(50)->ID, 50);
}

TEST_F(Border, NothingRunsBetweenTheSeasons) {
  // The hour is right for a battle, but no season has been told yet.
  at(12 * hour);
  EXPECT_FALSE(isRunning(battles) || CommonUI::todayIsOpen(battles));
  season();
  EXPECT_TRUE(isRunning(battles) && CommonUI::todayIsOpen(battles) && isOpenInSeason());
  EXPECT_FALSE(isRunning(collecting));
  at(45000);
  EXPECT_TRUE(isRunning(battles)) << "the last second belongs to it";
  at(45001);
  EXPECT_FALSE(isRunning(battles));
  // The end of the season belongs to it as well; one second later it is over.
  at(20 * day);
  EXPECT_TRUE(isOpenInSeason());
  at(20 * day + 1);
  EXPECT_FALSE(isOpenInSeason() || CommonUI::todayIsOpen(battles));
  at(day + 36000);
  EXPECT_TRUE(isSnatchRed());
  // The same hour as the line before, but after the season's end.
  at(21 * day + 36000);
  EXPECT_FALSE(isSnatchRed());
}

TEST_F(Border, TheMainMenuCallsAWhileAhead) {
  season();
  auto calls = [this] {
    std::string all = column("MainMenuPanelDy", "Entries", "TimeText");
    std::erase(all, '|');  // other buttons have no such line
    return all;
  };
  // The bosses come at 72600, and the call starts 300 seconds ahead, not 301.
  at(72000 + 600 - 301);
  EXPECT_EQ(calls(), "");
  at(72000 + 600 - 300);
  EXPECT_EQ(calls(), "in 05:00");
  at(72000 + 601);
  EXPECT_EQ(calls(), "now");
  enter(borderMapId, ours);
  EXPECT_EQ(calls(), "") << "the player is there";
  enter(2000000);
  at(73800);
  EXPECT_EQ(calls(), "");
  // The window opens at 50000 and collecting starts 30 seconds later, 31 from now.
  at(49999);
  EXPECT_EQ(calls(), "in 00:31") << "collecting";
  // The snatch's start comes from the server and not from the table. It is called two hours ahead
  // here, so the five minutes of the battles don't hold for it.
  at(day + 8 * hour);
  receive(msg::GS2U_DemonsBorderState{1, midnight + day + 10 * hour});
  tick(1);
  EXPECT_EQ(calls(), "in 01:59:59") << "the snatch";
}

// Tracks

TEST_F(Border, StepsAreTakenOnceTheServerSaysSo) {
  season();
  EXPECT_FALSE(hasReward(conquest));
  // Earned and bought points add up: 80 + 20 just reach the step at 100, while honor has 39 of 40.
  receive(msg::GS2U_border_war_bp_info{80, 20, 39, 0, {{conquest, 0, {}}}});
  EXPECT_TRUE(hasReward(conquest) && isAnyRed());
  EXPECT_FALSE(hasReward(honor)) << "one point is missing";

  // The second claim finds the first unanswered and is dropped.
  claim(conquest, 100), claim(conquest, 100);
  EXPECT_EQ(sent<msg::U2GS_border_war_bp_award>(), (msg::U2GS_border_war_bp_award{conquest, 100}));
  EXPECT_TRUE(sentNothing());
  receive(msg::GS2U_border_war_bp_award_ret{.m_type = conquest});
  sent<msg::U2GS_border_war_bp_info_req>();
  // The answer came, but not yet the list of steps taken. Until it does, 100 still looks open and
  // must not be claimed twice.
  claim(conquest, 100), claim(honor, 40);
  EXPECT_EQ(sent<msg::U2GS_border_war_bp_award>(), (msg::U2GS_border_war_bp_award{honor, 40}))
      << "another step needn't wait for the news";
  EXPECT_TRUE(sentNothing());
  // Honor is refused, so its reward has to be there again below once the points suffice.
  receive(msg::GS2U_border_war_bp_award_ret{5, honor});
  receive(msg::GS2U_border_war_bp_info{80, 20, 40, 0, {{conquest, 1, {100}}}});
  EXPECT_EQ(steps(conquest), "100+ 250 ");
  EXPECT_TRUE(track(conquest).hasToken);
  EXPECT_FALSE(track(honor).hasToken);
  EXPECT_TRUE(hasReward(honor));
  // A message that leaves out a track says nothing about it, so conquest keeps its token and its
  // taken step.
  receive(msg::GS2U_border_war_bp_info{80, 20, 40, 0, {{honor, 0, {40}}}});
  EXPECT_EQ(steps(conquest), "100+ 250 ") << "nothing new of it";
  EXPECT_FALSE(hasReward(honor) || isAnyRed());
}

TEST_F(Border, BoughtPointsCountOnce) {
  season();
  receive(msg::GS2U_border_war_bp_info{1, 2, 3, 4, {}});
  // Three packs of 50. While they are on their way a second purchase is turned down.
  EXPECT_TRUE(buyPoints(conquest, 3));
  EXPECT_FALSE(buyPoints(conquest, 3));
  receive(msg::GS2U_border_war_bp_score_buy_ret{.m_type = conquest});
  // No new sums have come, so the client adds them itself: 2 + 3 * 50.
  EXPECT_EQ(track(conquest).bought, 152);
  buyPoints(honor, 2);
  // Here 4 + 2 * 70 is told first. Adding it again at the answer would make 284.
  receive(msg::GS2U_border_war_bp_info{1, 152, 3, 144, {}});  // the new sums come before the answer
  forgetSent();
  receive(msg::GS2U_border_war_bp_score_buy_ret{.m_type = honor});
  EXPECT_EQ(track(honor).bought, 144);
  sent<msg::U2GS_border_war_bp_info_req>();  // those sums may have been older than the purchase
  buyPoints(honor, 9);
  receive(msg::GS2U_border_war_bp_score_buy_ret{5, honor});
  EXPECT_EQ(track(honor).bought, 144) << "refused";
  forgetSent();
  buyToken(honor);
  EXPECT_EQ(sent<msg::U2GS_border_war_bp_score_buy>(), (msg::U2GS_border_war_bp_score_buy{4, 1}));
  // The purchase is confirmed but the owner isn't known yet, so asking for the same token again
  // has to stay without effect.
  receive(msg::GS2U_border_war_bp_score_buy_ret{.m_type = 4});
  sent<msg::U2GS_border_war_bp_info_req>();
  buyToken(honor), buyToken(conquest);
  EXPECT_EQ(sent<msg::U2GS_border_war_bp_score_buy>(), (msg::U2GS_border_war_bp_score_buy{3, 1}))
      << "the other track's, while who has the first one is still to be told";
  EXPECT_TRUE(sentNothing());
}

// The war

TEST_F(Border, TheDaysRewardIsForYesterdaysRank) {
  // The rows with NUM 3 are the ones in use here; those with 2 and 4 carry rewards that must not
  // show up.
  table(
      "BorderDailyAward",
      "NUM WorldLevel Season Rank DailyRankAward\n2 0 3 1 [[0,1,901,0,9]]\n3 0 3 1 [[0,1,101,0,1]]\n"
      "3 0 3 2 [[0,1,102,0,2],[0,2,5,0,70]]\n3 0 3 3 [[0,1,103,0,3]]\n3 0 3 4 [[0,1,104,0,4]]\n"
      "3 0 3 5 [[0,1,105,0,5]]\n3 0 3 11 [[0,1,111,0,11]]\n4 0 3 1 [[0,1,902,0,9]]");
  season();
  // Entry 35 is the day that can be rewarded and entry 182, sent further down, the last day taken.
  // A reward waits while the two differ.
  receive(msg::GS2U_VariantDataSet{.m_variant_type = 3, .m_info_list = {{35, 8}}});
  auto rank = [this](int64_t server, int64_t rank) {
    receive(msg::GS2U_border_war_info_ret{.m_serverInfo = {{.m_server_id = server, .m_rank = rank}}});
  };
  EXPECT_FALSE(dailyRewardWaits()) << "no rank yet";
  // The second message lists the ally alone and must not disturb the own rank of 7.
  rank(ours, 7);
  rank(ally, 2);
  EXPECT_EQ(yesterdaysRank(), 7);
  ASSERT_TRUE(dailyRewardWaits());

  BorderInvasionRewardPanel.Open();
  tick();
  constexpr char panel[] = "BorderInvasionRewardPanel";
  // A row holds from its rank up to the next row's, so rank 7 gets that of 5, which reaches to 10.
  EXPECT_EQ(column(panel, "Own/Award/Items", "Count"), "5") << "that of the ranks from 5 on";
  EXPECT_EQ(column(panel, "List", "Rank"), "|||Place 4|Places 5 to 10|From place 11 on");
  press(panel, "Btn_Claim"), press(panel, "Btn_Claim");
  sent<msg::U2GS_GetServerRankAward>();
  EXPECT_TRUE(sentNothing());
  // Success hides the reward at once, though entry 182 still names no day.
  receive(msg::GS2U_GetServerRankAwardRet{});
  EXPECT_FALSE(sees(panel, "Btn_Claim") || dailyRewardWaits()) << "the server counts it a moment later";
  receive(msg::GS2U_VariantDataSet{.m_variant_type = 1, .m_info_list = {{182, 8}}});
  EXPECT_TRUE(sees(panel, "Own/Taken"));
  receive(msg::GS2U_VariantDataSet{.m_variant_type = 3, .m_info_list = {{35, 9}}});
  EXPECT_TRUE(dailyRewardWaits()) << "the next day's";

  // The season now begins today, one second after midnight. Its first reward waits until after
  // 21:00, and 21:00 itself is too early.
  receive(msg::GS2U_border_war_season_info{midnight + 1, midnight + 20 * day, 120, 3});
  at(21 * hour);
  EXPECT_FALSE(dailyRewardWaits()) << "on the first day it comes in the evening";
  at(21 * hour + 1);
  EXPECT_TRUE(dailyRewardWaits());
}

TEST_F(Border, RewardsForMeritAndKillsStandInOrder) {
  // Rank is the last place that a row covers: after the row of 3, that of 10 starts at place 4.
  // Within one rank the higher merit stands first, and 9999 means that no place is needed. Season
  // 4 uses the rows of season 3, so the row of season 2 stays away.
  table(
      "BorderDailyAwardM",
      "WorldLevel Season Mertial Rank MertialTitle DailyMertialAward\n0 3 500 10 0 []\n0 3 800 3 0 []\n"
      "0 3 300 9999 0 []\n0 3 600 10 0 []\n0 2 1 1 0 []");
  // Type 1 is for players defeated and stands before type 2, for bosses; within a type the ranks
  // rise.
  table(
      "BorderKillTitle",
      "WorldLevel Season Type Rank ItemAward TitleAward\n0 3 2 1 [] 0\n0 3 1 2 [] 0\n0 3 1 1 [] 0");
  season(4);
  BorderInvasionRewardPanel.Open();
  tick();
  press("BorderInvasionRewardPanel", "Merit");
  EXPECT_EQ(
      column("BorderInvasionRewardPanel", "List", "Rank"),
      "The first, with a merit of 800|Places 4 to 10, with a merit of 600|"
      "Places 4 to 10, with a merit of 500|A merit of 300");
  press("BorderInvasionRewardPanel", "Kills");
  EXPECT_EQ(
      column("BorderInvasionRewardPanel", "List", "Rank"),
      "Place 1 by players defeated|Place 2 by players defeated|Place 1 by bosses defeated");
}

TEST_F(Border, OfficersAnswerInvitations) {
  season();
  // The invitations arrive in any case, and the news of the war is asked for along with them. They
  // count for the player from rank 4 on, set through property 101.
  receive(msg::GS2U_InviteUnionList{{{ally, "14_Elmsford", "<b>Tom</b>", 2}, {third, "15_Ashby", "Ida", 4}}});
  sent<msg::U2GS_border_war_req_info>();
  EXPECT_FALSE(hasInvitations()) << "the player has no say";
  receive(msg::PlayerBasePropertyChanged{101, 4});
  EXPECT_TRUE(hasInvitations() && isAnyRed());
  BorderInvasionInvitePanel.Open();
  EXPECT_EQ(column("BorderInvasionInvitePanel", "List", "Rank"), "|4");
  // Refusing is sent at once, whereas accepting asks first.
  press("BorderInvasionInvitePanel", "List/1/Btn_Refuse");
  EXPECT_EQ(sent<msg::U2GS_InviteUnionReply>(), (msg::U2GS_InviteUnionReply{third, 0}));
  receive(msg::GS2U_InviteUnionReplyRet{});
  // The server's new list swaps the rows, so Elmsford now stands where Ashby was.
  receive(msg::GS2U_InviteUnionList{{{third, "15_Ashby", "Ida", 4}, {ally, "14_Elmsford", "<b>Tom</b>", 2}}});
  forgetSent();
  // A second tap at the same place was still meant for Ashby. Sending it would refuse Elmsford, so
  // it has no effect.
  tapAgain("BorderInvasionInvitePanel", "List/1/Btn_Refuse");
  EXPECT_TRUE(sentNothing()) << "another one stands there by now";
  receive(msg::GS2U_InviteUnionList{{{ally, "14_Elmsford", "<b>Tom</b>", 2}}});
  forgetSent();
  press("BorderInvasionInvitePanel", "List/0/Btn_Accept");
  reply("No");
  EXPECT_TRUE(sentNothing());
  press("BorderInvasionInvitePanel", "List/0/Btn_Accept");
  reply("Yes");
  EXPECT_EQ(sent<msg::U2GS_InviteUnionReply>(), (msg::U2GS_InviteUnionReply{ally, 1}));
  receive(msg::GS2U_InviteUnionList{});
  EXPECT_EQ(column("BorderInvasionInvitePanel", "List", "Server"), "");
}

TEST_F(Border, AReportWaitsUntilItIsRead) {
  EXPECT_FALSE(reportWaits());
  // Servers and players come unsorted on purpose. Relation 0 is the own server and 2 an enemy, and
  // two players named Mira belong to different servers.
  receive(msg::GS2U_BorderWarReport{
      .m_server_rank_info =
          {{.m_rank = 2, .m_serverName = "Oakham", .m_relation = 0, .m_total_score = 700, .m_kill_num = 5},
           {.m_rank = 1,
            .m_serverName = "Elmsford",
            .m_relation = 2,
            .m_total_score = 900,
            .m_change_score = -100,
            .m_kill_num = 6,
            .m_boss_kill = {{71, 3}, {72, 4}}}},
      .m_score_rank_info =
          {{1, "Oakham", "Tom", 0, 55}, {2, "Elmsford", "Mira", 1, 54}, {3, "Oakham", "Mira", 1, 53}},
      .m_kill_rank_info = {{4, "Elmsford", "Ida", 1, 66}}});
  EXPECT_TRUE(reportWaits());
  int back = 0;
  openExploits(ofServers, [&] { ++back; });
  tick();
  tick();
  EXPECT_FALSE(reportWaits());
  constexpr char panel[] = "BorderInvasionExploitsRank", servers[] = "BorderInvasionExploitsRank_Server",
                 players[] = "BorderInvasionExploitsRank_Player";
  EXPECT_EQ(column(servers, "Ranks/List", "Name"), "Elmsford (enemy)|Oakham (ours)");
  // A loss is red and a gain green; a change of 0 counts as a gain and reads +0.
  EXPECT_EQ(
      column(servers, "Ranks/List", "Value1"),
      "900<color=#F00000>(-100)</color>|700<color=#00F000>(+0)</color>");
  EXPECT_EQ(column(servers, "Ranks/List", "Value3"), "Troll 3\nOgre 4|");
  press(panel, "Players");
  tick();
  EXPECT_FALSE(isOpen(servers));
  EXPECT_EQ(column(players, "Ranks2/List", "Value1"), "66");
  press(panel, "Btn_Quit");
  tick();
  EXPECT_FALSE(isOpen(players));
  EXPECT_EQ(back, 1);
  // The same character logs in again. The report and the fact that it was read are kept beyond the
  // session.
  DungeonManager::forgetAccount();
  receive(msg::PlayerBaseInfo{.m_id = 1, .m_name = "Mira"});
  EXPECT_FALSE(reportWaits()) << "it was read before the login";
  RankingManager::openRanking(2, 9);
  EXPECT_NE(column("RankingMainPanel", "List", "Name").find("[Oakham]Tom"), std::string::npos);
  // The own line is found by name and server together. By name alone it would be the 54 of
  // Elmsford's Mira.
  EXPECT_EQ(read("RankingMainPanel", "Self/Value1"), "53") << "a namesake of another server is the second";
  receive(msg::PlayerBaseInfo{.m_id = 77, .m_name = "Mira"});
  EXPECT_TRUE(report().m_score_rank_info.empty()) << "another character";
}

TEST_F(Border, EachCharacterHasTheirOwnReport) {
  // Logs in as another character. Functions and activities are sent anew because forgetAccount
  // drops the last login's state.
  const auto enter = [this](int64_t id) {
    DungeonManager::forgetAccount();
    receive(msg::PlayerBaseInfo{.m_id = id});
    opens({319, 330});
    receive(msg::GS2U_WorldServerForeShowInfo{.m_state = 9});
    receive(msg::GS2U_ActivityOpenList{.m_activity_list = {{262}, {441}}});
  };
  enter(1);
  receive(msg::GS2U_BorderWarReport{.m_kill_rank_info = {{1, "Elmsford", "Ida", 1, 66}}});
  enter(77);
  EXPECT_FALSE(reportWaits());
  // The second character opens the page and gets an empty report. Neither may mark as read, or
  // replace, what the first one has.
  openExploits();
  receive(msg::GS2U_BorderWarReport{});
  enter(1);
  EXPECT_TRUE(reportWaits()) << "they haven't read theirs";
  EXPECT_EQ(report().m_kill_rank_info.size(), 1);
}

// Guards, and the ways to them

TEST_F(Border, GuardsStandWhereTheTableSays) {
  const auto all = guards();
  ASSERT_EQ(all.size(), 2);
  // Row 1 comes second in the table, but the number decides. Its coordinates are 10 and 11.5.
  EXPECT_EQ(all[0].boss, 71);
  EXPECT_EQ(all[0].z, 11.5);
  EXPECT_EQ(all[1].x, 30.5);
  EXPECT_EQ(guardLevel(1), 300);
  // The fifth value of this row is 1, so its 10 isn't the level itself as the 300 of the first row
  // is.
  EXPECT_EQ(guardLevel(2), 80);
  EXPECT_EQ(guardTimes(), "12:10, 20:10");
  table(
      "BorderMonster",
      "Monster Map Integral CursedValue\n71 2109001 [2,1250,0] [[1,8]]\n72 2109001 [1,0,300] []");
  // The share of 1250 is cut to whole percent. A boss without a row scores 0, and one with an
  // empty curse list has curse 0.
  EXPECT_EQ(guardScore(71), "12%");
  EXPECT_EQ(guardScore(72), "300");
  EXPECT_EQ(guardScore(73), "0");
  EXPECT_EQ(guardCurse(71), 8);
  EXPECT_EQ(guardCurse(72), 0);
}

TEST_F(Border, WhoeverGoesToABossWalksThereFromTheEntrance) {
  // The goal is kept until the player arrives, and the walk starts about two seconds after that.
  // The cases further down each spoil the way, then enter the border by hand and wait 3 seconds,
  // long enough for a goal that was wrongly kept to show itself.
  walkTo(ours, 3, 4);
  EXPECT_EQ(sent<msg::U2GS_dragon_city_border_enter>().m_server_id, ours);
  enter(borderMapId, ours);
  EXPECT_EQ(ways(), "") << "not at once";
  tick(2.1);
  EXPECT_EQ(ways(), "MoveTo 3.0 4.0;");
  walkTo(ours, 5, 6);
  EXPECT_EQ(ways(), "MoveTo 5.0 6.0;") << "the player is there";

  enter(2000000);
  walkTo(ours, 7, 8);
  sent<msg::U2GS_RequestEnterMap>();
  enter(borderMapId, ally);
  tick(3);
  EXPECT_EQ(ways(), "") << "on another border";
  enter(2000000);
  walkTo(third, 7, 8);
  // A refusal may name another map than the one wanted and still ends the walk.
  receive(msg::GS2U_RequestEnterMapResult{.m_result = 5, .m_mapDataID = StormCityManager::stormCityMapId});
  enter(borderMapId, third);
  tick(3);
  EXPECT_EQ(ways(), "") << "it was refused";
  enter(2000000);
  walkTo(ours, 7, 8);
  receive(msg::GS2U_GenErrorNotify{5});
  enter(borderMapId, ours);
  tick(3);
  EXPECT_EQ(ways(), "") << "so was this, without a word of what";
  // Leaving the demon square needs a yes, and Cancel gives up the goal together with the request.
  enter(demonSquare);
  walkTo(ally, 7, 8);
  reply("Cancel");
  enter(borderMapId, ally);
  tick(3);
  EXPECT_EQ(ways(), "") << "the player stayed in the demon square";
  enter(treasureMapId);
  // This row bars the way from the treasure map, so nothing is even asked, and no goal may stay
  // behind.
  table("BackmapNew", "ID GotoMapAI\n2 [998]");
  walkTo(third, 7, 8);
  EXPECT_TRUE(sentNothing());
  enter(borderMapId, third);
  tick(3);
  EXPECT_EQ(ways(), "") << "no way led there";
  floatTexts();
  enter(2000000);
  walkTo(stranger, 7, 8);
  EXPECT_EQ(floatTexts(), "That border is closed to you.");
  EXPECT_TRUE(sentNothing());
}

TEST_F(Border, WhoeverIsCalledFliesToTheCaller) {
  // Tom stands at 3, 4.25 on that server's border. The question shows one decimal, while the
  // flight uses the full number.
  const auto call = [this](int64_t server) {
    receive(msg::GS2U_BorderConveneNotice{10, "Tom", borderMapId, server, 3, 4.25});
  };
  call(ally);
  tick();
  EXPECT_EQ(read("NewConfirm", "Content"), "Marshal Tom calls you to The border (3.0, 4.2).");
  reply("No");
  EXPECT_TRUE(sentNothing());
  call(ally);
  reply("Yes");
  EXPECT_EQ(sent<msg::U2GS_dragon_city_border_enter>().m_server_id, ally);
  enter(borderMapId, ally);
  // Whoever follows a call flies as soon as the map is entered, without the wait of walkTo.
  EXPECT_EQ(ways(), "FlyTo 3.0 4.25;");
  call(ally);
  reply("Yes");
  // The player is on the ally's border already, so they walk.
  EXPECT_EQ(ways(), "MoveTo 3.0 4.25;");
  call(third);
  reply("Yes");
  // The server's number changes before the map does. Flying now would use the caller's place on
  // the wrong border.
  receive(msg::GS2U_player_enter_server_id{.m_server_id = third});
  tick(3);
  EXPECT_EQ(ways(), "") << "the player is still on the last border";
  enter(borderMapId);
  EXPECT_EQ(ways(), "FlyTo 3.0 4.25;");
  call(stranger);
  reply("Yes");
  EXPECT_EQ(floatTexts(), "That border is closed to you.");
  // One call is accepted and the next declined before the player arrives. The no also drops the
  // goal of the first.
  call(ally);
  reply("Yes");
  call(third);
  reply("No");
  enter(borderMapId, ally);
  tick(3);
  EXPECT_EQ(ways(), "") << "who declines a call follows none";
  call(third);
  reply("Yes");
  receive(msg::GS2U_GenErrorNotify{5});
  enter(borderMapId, third);
  tick(3);
  EXPECT_EQ(ways(), "") << "the server had refused";
  call(third);
  // The question closes by itself within 31 seconds, and that counts as a no.
  tick(31);
  EXPECT_FALSE(isOpen("NewConfirm"));
  EXPECT_TRUE(sentNothing()) << "who doesn't answer stays";
}

// Fights

TEST_F(Border, TheFightsScreenFollowsTheHour) {
  season();
  at(72000 + 590);
  enter(borderMapId, ours);
  tick(1.1);
  // The bosses come at 72600. After the tick 8.9 seconds are left, which are rounded up.
  EXPECT_EQ(read(fight, "Notice"), "Bosses come in 00:09");
  EXPECT_TRUE(sees(fight, "Left") && sees(fight, "BossStatusBtn"));
  EXPECT_FALSE(sees(fight, "Btn_Collect") || sees("MainMenutaskPanel", ""));
  at(72000 + 700);
  EXPECT_FALSE(sees(fight, "Notice"));
  // Within the last minute the end is announced; earlier, at 72700, nothing was.
  at(73800 - 58);
  EXPECT_EQ(read(fight, "Notice"), "The battle ends in 00:58");
  at(73800 + 5);
  EXPECT_FALSE(sees(fight, "Left") || sees(fight, "Notice"));
  // 50000 + 30 is when collecting begins, 20 seconds from here.
  at(50010);
  EXPECT_EQ(read(fight, "Notice"), "Collecting begins in 20 s");
  ways();
  press(fight, "Btn_Collect");
  EXPECT_EQ(ways(), "MoveTo 7.0 8.0;");
  // An event with 0 hides the button and one with 1 shows it again.
  eventHub::emit("BorderInvasionBattleUI_RefreshGoCollectBtnState", 0);
  EXPECT_FALSE(sees(fight, "Btn_Collect")) << "a convoy has the player";
  eventHub::emit("BorderInvasionBattleUI_RefreshGoCollectBtnState", 1);
  EXPECT_TRUE(sees(fight, "Btn_Collect"));
}

TEST_F(Border, BossesAndFightersAreListed) {
  season();
  at(73000);
  enter(borderMapId, ours);
  tick(1.1);
  // The third value orders the bosses, so the troll comes first. A level of 0 is left out of the
  // name.
  receive(msg::GS2U_BorderWarBossListSync{{{72, 0, 2, 5, 6}, {71, 90, 1, 7, 8}}});
  EXPECT_EQ(column(fight, "Grid", "Name"), "Troll (Lv. 90)|Ogre");
  ways();
  press(fight, "Grid/1");
  EXPECT_EQ(ways(), "MoveTo 5.0 6.0;");
  EXPECT_FALSE(sees(fight, "Grid"));

  headless::scene().hostRequests.clear();
  // The fourth value marks who owns the drop, here Ida with ID 78, and the host is told that ID.
  // The list is sorted by rank, and the two numbers in front are the player's own rank and score.
  receive(msg::GS2U_BorderBossRankSync{3, 100, {{2, "Ida", 150, 1, 78}, {1, "Tom", 200, 0, 77}}});
  EXPECT_EQ(column(fight, "Ranks/List", "Name"), "Tom|Ida");
  EXPECT_FALSE(sees(fight, "Ranks/List/0/Drop"));
  EXPECT_TRUE(sees(fight, "Ranks/List/1/Drop") && sees(fight, "Ranks/Self"));
  EXPECT_EQ(headless::scene().hostRequests.back(), "SetDropOwner 78");
  // No one is marked any more, so the mark has to be taken off with 0. Without a rank and a score
  // the own line goes too.
  receive(msg::GS2U_BorderBossRankSync{0, 0, {{1, "Tom", 200, 0, 77}}});
  EXPECT_FALSE(sees(fight, "Ranks/Self"));
  EXPECT_EQ(headless::scene().hostRequests.back(), "SetDropOwner 0");

  // One below the CursedLimit of 40.
  receive(msg::GS2U_SyncBorderWarCurse{39});
  EXPECT_FALSE(sees(fight, "Btn_Curse"));
  receive(msg::GS2U_SyncBorderWarCurse{40});
  press(fight, "Btn_Curse");
  EXPECT_TRUE(sees(fight, "AboutCurse"));
  tick(4);
  EXPECT_FALSE(sees(fight, "AboutCurse"));
  // Bosses and curse belong to one border, and going from one to another must not carry them
  // along.
  enter(borderMapId, ally);
  EXPECT_TRUE(bosses().empty()) << "those of the last border";
  EXPECT_EQ(curse(), 0);
  receive(msg::GS2U_BorderBossRankSync{0, 0, {{1, "Ida", 200, 1, 78}}});
  headless::scene().hostRequests.clear();
  enter(2000000);
  // A late message after leaving must not set the mark again. The single 0 comes from the leaving
  // itself.
  receive(msg::GS2U_BorderBossRankSync{0, 0, {{1, "Ida", 200, 1, 78}}});
  auto& asked = headless::scene().hostRequests;
  std::erase_if(asked, [](const auto& what) { return !what.starts_with("SetDropOwner"); });
  EXPECT_EQ(asked, std::vector<std::string>{"SetDropOwner 0"}) << "no mark there";
}

TEST_F(Border, OfficersCallOthersForAPrice) {
  season();
  // The price is 5, yet the first call goes out with 4.
  money(0, 4);
  receive(msg::PlayerBasePropertyChanged{101, 4});
  at(73000);
  enter(borderMapId, ours);
  tick(1.1);
  press(fight, "Btn_Convene");
  tick();
  EXPECT_EQ(read("NewConfirm", "Content"), "Call the players of your side to where you stand?");
  reply("Yes");
  EXPECT_EQ(sent<msg::U2GS_BorderConveneReq>().m_map_data_id, borderMapId);
  receive(msg::GS2U_BorderConveneRet{});
  // Entry 91 says that one call was made and 92 when. From now on the price and the wait of 90
  // seconds hold.
  receive(msg::GS2U_VariantDataSet{.m_variant_type = 2, .m_info_list = {{91, 1}, {92, midnight + 73000}}});
  tick(1.1);
  EXPECT_TRUE(sees(fight, "Wait"));
  press(fight, "Btn_Convene");
  EXPECT_FALSE(isOpen("NewConfirm")) << "it is too early";
  // One second after the wait has ended.
  at(73000 + 91);
  EXPECT_FALSE(sees(fight, "Wait"));
  press(fight, "Btn_Convene");
  reply("Yes");
  EXPECT_TRUE(sentNothing()) << "one diamond is missing";
  EXPECT_EQ(floatTexts(), "You don't have enough of it.");
  tick();
  back();
  money(0, 5);
  press(fight, "Btn_Convene");
  reply("Yes");
  sent<msg::U2GS_BorderConveneReq>();
  receive(msg::GS2U_BorderConveneRet{});

  // Rank 5 has no wait, so the question comes at once after the last call. It costs an item, and
  // for lack of it the panel with ways to get it opens instead of a text.
  receive(msg::PlayerBasePropertyChanged{101, 5});
  press(fight, "Btn_Convene");
  reply("Yes");
  tick();
  EXPECT_TRUE(sentNothing());
  EXPECT_TRUE(isOpen("GainWayPanel"));
  EXPECT_EQ(floatTexts(), "") << "it is an item that they lack";
}

TEST_F(Border, TheTreasureSnatchEndsWithWhatItGave) {
  season();
  at(36000);
  EXPECT_TRUE(isSnatchRed());
  receive(msg::GS2U_DemonsBorderState{1, midnight + 36000});
  tick(1);
  EXPECT_EQ(column("MainMenuPanelDy", "Entries", "TimeText"), "now");
  // Three runs are the Frequency of the treasure map, so the menu stops calling though the snatch
  // still goes on.
  receive(msg::GS2U_VariantDataSet{2, {{32, 3}}});
  tick(1);
  EXPECT_EQ(column("MainMenuPanelDy", "Entries", "TimeText"), "") << "the day's entries are used up";
  // A score of 1200 passes the step at 1000 but not the one at 3000. Its 550 are 5.5%, shown as
  // 5%.
  receive(msg::GS2U_GetDemonsBorderUIRet{1200});
  table("BorderRewardShow", "WorldLv Season InShow\n0 3 [[0,1,301,0,5],[0,2,11,0,900]]");
  enter(treasureMapId);
  tick(1.1);
  EXPECT_EQ(column(snatch, "Treasures/Items", "Count"), "|") << "two, of which nobody knows how many come";
  EXPECT_EQ(read(snatch, "Addition/Value"), "5%");
  press(snatch, "Btn_Ranks");
  EXPECT_FALSE(sees(snatch, "Ranks/Self")) << "nothing is told yet";
  // The own line waits for the first ranking and then shows even with a score of 0.
  receive(msg::GS2U_DemonsBorderRankSync{{3, 0, {{1, "Tom", 0}}}});
  EXPECT_TRUE(sees(snatch, "Ranks/Self"));
  receive(msg::GS2U_DemonsBorderBossListSync{{{{72, 20, 5, 6, false}, {71, 10, 7, 8, false}}}});
  // An update changes bosses that are already listed: the troll goes from level 10 to 11. One that
  // the list doesn't know, 79, is left out.
  receive(msg::GS2U_DemonsBorderBossListUpdate{{{{71, 11, 7, 8, true}, {79, 1, 1, 1, true}}}});
  press(snatch, "BossStatusBtn");
  EXPECT_EQ(column(snatch, "Grid", "Name"), "Troll (Lv. 11)|Ogre (Lv. 20)");
  press(snatch, "Btn_Exit");
  reply("Cancel");
  EXPECT_TRUE(sentNothing());
  press(snatch, "Btn_Exit");
  reply("OK");
  sent<msg::U2GS_ExitDemonsBorder>();

  // 10000 is once, so 20000 is twice. Coins stand before items.
  receive(msg::GS2U_DemonsBorderSettleAccounts{
      .m_multiple = 20000, .m_coin_list = {{.m_type = 1, .m_amount = 50}}, .m_item_list = {{301, 3}}});
  tick();
  EXPECT_EQ(read("BorderDuoBaoResultPanel", "Times"), "2 times as much");
  EXPECT_EQ(column("BorderDuoBaoResultPanel", "IconGrid", "Count"), "50|3");
  press("BorderDuoBaoResultPanel", "ComUI_Btn_big_dark");
  sent<msg::U2GS_RequestEnterMap>();
  // Leaving the map clears the treasure bosses, so the next run starts without them.
  enter(2000000);
  EXPECT_TRUE(treasureBosses().empty());
  at(37800);
  EXPECT_FALSE(isSnatchRed());
}

}  // namespace
