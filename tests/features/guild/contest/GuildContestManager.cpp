/*
 * Tests the contest between guilds: on which days and at what hours it is held, how guilds are
 * paired by zone, how a battle unfolds and what it pays. The dates come from the server's opening
 * day and the tables, so onDay places the clock on a numbered day of the server, and messages from
 * the server can overrule the timetable. Later tests join a guild, feed in the state of a battle
 * and look at what is shown, sent or asked of the scene.
 */
#include "features/guild/contest/GuildContestManager.h"
#include "config/MapAi.h"
#include "shared/dungeons/MapRule.h"

#include "core/Module.h"
#include "core/timer.h"
#include "schema/ServerValueManager.h"
#include "shared/activities/Schedule.h"
#include "shared/activities/ServerSwitchManager.h"
#include "tests/features/guild/InGuild.h"

using namespace GuildContestManager;

namespace {

struct Contest : InGuild {
  static constexpr int64_t day = 86400, opened = 1'699'833'600;  // a Monday, 0:00

  Contest() {
    table("FunctionFore", "ID Oder TimeStart TimeEnd Week WeekUnite\n189 1 72000 75600 [2,4] [6]");
    table(
        "globalSetup",
        "ID Param\nGuildCraftOpen1 3\nGuildCraft_FirstBattle 600\nGuildCraft_SecondBattle 900\n"
        "GuildManor_Openday 1");
    table("Mapsetting", "ID MapAi\n2000000 999\n3300001 33");
    table("globalSetupText", "ID Param2\nGuildCraftOpen2 [[5,7]]");
    table("Openaction", "ID Name\n189 Contest");
    logIn();
    receive(msg::GS2U_VariantDataSet{.m_variant_type = 3, .m_info_list = {{3, opened}}});
  }
  // Days count from 1, so day 1 is the Monday of the opening and day 7 the first Sunday. `second`
  // is counted from midnight: onDay(3, 75600) is Wednesday at 21:00.
  void onDay(int64_t serverDay, int64_t second = 0) {
    timer::set_cur_ser_time(double(opened + (serverDay - 1) * day + second));
  }
};

TEST_F(Contest, RunsOnTwoDaysOfTheServerAndThenByWeekdays) {
  EXPECT_EQ(firstContestDays(), (List<int64_t>{3, 7})) << "the first Sunday from the fifth day on";
  struct {
    int64_t serverDay, second;
    bool open;
    List<int64_t> weekdays;
    // A weekday and the number of days until then. On day 7 today counts, with 0 days, through
    // second 75600; a second later the answer is Tuesday, 2 days on. On days 3 and 9 today is
    // passed over even at midnight. From day 8 on, the weekdays 2 and 4 of the table replace the
    // opening days.
    NextContestDay next;
  } const cases[] = {
      {1, 0, false, {3, 7}, {3, 2}},  {3, 0, true, {3, 7}, {7, 4}},   {4, 0, false, {7}, {7, 3}},
      {7, 75600, true, {7}, {7, 0}},  {7, 75601, true, {7}, {2, 2}},  {8, 0, false, {2, 4}, {2, 1}},
      {9, 0, true, {2, 4}, {4, 2}},   {10, 0, false, {2, 4}, {4, 1}}, {13, 0, false, {2, 4}, {2, 3}},
      {14, 0, false, {2, 4}, {2, 2}},
  };
  for (const auto& expected : cases) {
    SCOPED_TRACE(expected.serverDay);
    onDay(expected.serverDay, expected.second);
    EXPECT_EQ(isContestDay(), expected.open);
    EXPECT_EQ(contestWeekdays(), expected.weekdays);
    EXPECT_EQ(nextContestDay(), expected.next);
  }
}

TEST_F(Contest, GivesWayToTheWarForTheDragonCityOnceServersHaveMerged) {
  table(
      "FunctionFore",
      "ID Oder TimeStart TimeEnd Week WeekUnite\n189 1 72000 75600 [2,4] [6]\n283 1 72000 75600 [] [2]");
  static timer::ServerTimes times;
  times = {opened, 0};
  timer::setServerTimes([] { return times; });
  onDay(9);
  EXPECT_EQ(CommonUI::nextDayOf(189)->days, 2);
  onDay(8);
  times.merged = opened + 7 * day;  // now the war for the dragon city is on the day of the contest
  EXPECT_EQ(CommonUI::nextDayOf(189)->days, 8);
}

TEST_F(Contest, SaysWhenItIs) {
  for (auto [key, value] : {std::pair("AutoExport1422", "day {0}, "), {"AutoExport2007", "from {0}, "}})
    text(key, value);
  onDay(3, 75600);
  EXPECT_EQ(scheduleText(false), "day 3, 20:00");
  onDay(3, 75601);
  EXPECT_EQ(scheduleText(true), "from 5, Sunday 20:00-21:00");
  onDay(9);
  EXPECT_EQ(scheduleText(true), "Each Tuesday, Thursday 20:00-21:00");
  // The second argument sets which number is Sunday. By default it is 7, so 0 and 8 are dropped;
  // with 0, Sunday comes first and 7 and 8 are dropped.
  EXPECT_EQ(weekdayNames({0, 1, 7, 8}), "Monday, Sunday");
  EXPECT_EQ(weekdayNames({0, 1, 7, 8}, 0), "Sunday, Monday");
}

TEST_F(Contest, KnowsWhoseSideThePlayerIsOnStraightFromTheLogin) {
  receive(msg::PlayerBaseInfo{.m_id = 1, .m_name = "Mira", .m_guildID = 7, .m_guildName = "Larks"});
  forgetSent();
  receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = 3300001});
  receive(
      msg::GS2U_GCMapInfo{.m_teams = {{.m_color = 1, .m_name = "Owls"}, {.m_color = 2, .m_name = "Larks"}}});
  // The side follows from the guild's name in the login data, which matches the team of colour 2.
  // The guild's details are asked for but not answered here.
  EXPECT_EQ(battle().side, 2);
  for (int frame = 0; frame < 4; ++frame) tick();
  sent<msg::U2GS_GetMyGuildInfo>();
}

TEST_F(Contest, BeginsByTheScheduleUntilTheServerKnowsBetter) {
  EXPECT_EQ(std::pair(today().begin, today().end), (std::pair<int64_t, int64_t>(72000, 75600)));
  // In state 2 the 60 is ignored and the schedule holds. In state 1 it becomes the start, and the
  // length of 3600 seconds is kept: 60 + 3600 = 3660.
  receive(msg::GS2U_RequestGCInfoRet{.m_s = {{"Larks", 1}}, .m_state = 2, .m_day_second = 60});
  onDay(9, 72000);
  EXPECT_TRUE(inBattleTime());
  receive(msg::GS2U_RequestGCInfoRet{.m_s = {{"Larks", 1}}, .m_state = 1, .m_day_second = 60});
  EXPECT_EQ(std::pair(today().begin, today().end), (std::pair<int64_t, int64_t>(60, 3660)));
}

TEST_F(Contest, PairsTheGuildsOfEachZone) {
  auto names = [](int64_t zone) {
    std::string all;
    for (const auto& guild : guildsOf(zone)) all += guild.m_name + "|";
    return all;
  };
  receive(msg::GS2U_RequestGCInfoRet{.m_a = {{"Owls"}, {"Larks"}}, .m_state = 1, .m_day_second = 72000});
  EXPECT_EQ(today().status, Unpaired);
  EXPECT_EQ(names(2), "Owls|Larks|");
  EXPECT_EQ(ownZone(), 0) << "no guild";
  join();
  EXPECT_EQ(ownZone(), 2);
  // Once drawn, a zone has four places, two per pair, ordered by pair number; zone 2 has pairs 3
  // and 4. Of a, c and d in pair 3 the first keeps its place and the last takes the second, b
  // stays without an opponent, and pair 9 has no place. Larks isn't drawn, so ownZone is 0 again.
  const msg::GS2U_RequestGCInfoRet drawn{
      .m_s = {{"Gulls", 1}}, .m_a = {{"a", 3}, {"b", 4}, {"c", 3}, {"d", 3}, {"e", 9}}};
  receive(drawn);
  EXPECT_EQ(names(1), "Gulls||||");
  EXPECT_EQ(names(2), "a|d|b||");
  EXPECT_EQ(ownZone(), 0);
  const Today now = today();
  EXPECT_EQ(now.status, Matched);
  EXPECT_EQ(now.begin, 72000);
  EXPECT_EQ(now.end, 75600);
}

TEST_F(Contest, CallsThePlayerToEachBattleOnce) {
  opens({189});
  ServerSwitchManager::setSwitch(67, true);
  join();
  auto calls = [this] { return menuShows("Contest"); };
  receive(msg::GS2U_GCSatetSync{.m_state = 11});
  EXPECT_TRUE(calls());
  EXPECT_TRUE(isRed());
  tick(1);
  press("MainMenuPanelDy", "Contest");
  EXPECT_TRUE(isOpen("GuildContendHegemonyPanel"));
  EXPECT_FALSE(calls());
  receive(msg::GS2U_GCSatetSync{.m_state = 12});
  EXPECT_FALSE(isRed());
  receive(msg::GS2U_GCSatetSync{.m_state = 22});
  EXPECT_TRUE(calls());
  tick(1);
  back();
  press("MainMenuPanelDy", "Contest");
  EXPECT_TRUE(isOpen("GodTempleMainPanel"));
}

TEST_F(Contest, WhoLogsInDuringABattleCanJoinIt) {
  opens({189});
  ServerSwitchManager::setSwitch(67, true);
  join();
  onDay(9, 71999);
  openScreen();
  receive(msg::GS2U_RequestGCInfoRet{.m_s = {{"Larks", 1}}, .m_state = 1, .m_day_second = 72000});
  // Tells whether the button sent anything at that time of day. The list is emptied before and
  // after, so that no request counts twice.
  auto enters = [this](int64_t second) {
    onDay(9, second);
    headless::net::sentRecords().clear();
    press("GuildContendHegemonyPanel", "Btn_Enter");
    return !std::exchange(headless::net::sentRecords(), {}).empty();
  };
  EXPECT_FALSE(enters(71999));
  // The first battle begins at 72000 and lasts 600 seconds; the second takes the last 900, from
  // 75600 - 900 = 74700. In the pause and at 75600 the button sends nothing, unless the server
  // reports a state such as 21.
  EXPECT_TRUE(enters(72000));
  tick(11);  // no answer comes, so the request is given up
  EXPECT_FALSE(enters(72600)) << "the pause";
  EXPECT_TRUE(enters(74700));
  tick(11);
  EXPECT_FALSE(enters(75600));
  receive(msg::GS2U_GCSatetSync{.m_state = 21});
  EXPECT_TRUE(enters(75600)) << "the server knows better";
}

TEST_F(Contest, WhoIsntAmongTheBestSeesTheirPointsToo) {
  receive(msg::PlayerBaseInfo{.m_id = 1, .m_name = "Mira", .m_guildID = 7});
  receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = 3300001});
  tick(1);
  EXPECT_FALSE(sees("StageAwardPanel", "News"));
  receive(msg::GS2U_GCMapTeamRank{
      {{1, "a", 1, 90}, {2, "b", 1, 80}, {3, "c", 2, 70}, {4, "d", 2, 60}, {5, "Mira", 2, 50}}});
  EXPECT_EQ(read("StageAwardPanel", "News"), "Your points: 50");
}

TEST_F(Contest, TellsHowTheBattleGoes) {
  join();
  receive(msg::GS2U_GCMapInfo{.m_teams = {{1, "Owls", 5}, {2, "Larks", 6}, {3, "?"}}, .m_boss1_state = 1});
  receive(msg::GS2U_GCMapInfo{.m_teams = {{1, "Gulls", 7}}});
  // Each entry is a team, a kind of value and the new amount. Team 4 and the kinds 0 and 4 are
  // unknown and must be ignored; what isn't mentioned stays, such as the 7 of Gulls.
  receive(msg::GS2U_GCMapTeamUpdate{{{2, 1, 60}, {2, 3, 4}, {1, 2, 9}, {4, 1, 1}, {1, 4, 1}, {1, 0, 1}}});
  receive(msg::GS2U_GCMapTeamRank{{{3, "c"}, {1, "a"}, {2, "b"}}});
  EXPECT_EQ(battle().side, blue);
  EXPECT_EQ(battle().teams[0], (msg::ContestTeam{1, "Gulls", 7, 9}));
  EXPECT_EQ(battle().teams[1], (msg::ContestTeam{2, "Larks", 60, 0, 4}));
  EXPECT_EQ(battle().ranks[0].m_name, "a");

  auto asked = [] { return std::exchange(headless::scene().hostRequests, {}).size(); };
  asked();
  // The second call comes one second after the first and starts the wait anew: the blockers are
  // due at 1 + 2 = 3 seconds, so at 2.5 there are two requests for the bridge and none for them.
  MapRule::of(MapAi::guildHegemony).fights();
  tick(1);
  MapRule::of(MapAi::guildHegemony).fights();
  tick(1.5);
  EXPECT_EQ(asked(), 2u) << "the bridge twice";
  tick(1);
  EXPECT_EQ(asked(), 1u) << "the blockers once, two seconds after the second call";

  enter(3300001);
  receive(msg::GS2U_dungeons_map_state{.m_state = 2});
  tick(3);
  asked();
  loseConnection();
  tick(3);
  const auto& there = headless::scene().hostRequests;
  EXPECT_TRUE(std::ranges::count(there, "GuildContendHegemonyLayDownBlocker")) << "nobody is held back";
}

TEST_F(Contest, RewardsInABattleAreThoseOfTheZone) {
  // Rows b and d remain: a is for lower levels, and w and c have IsUnif 1. A guild listed in m_b
  // gets AwardB.
  table(
      "GuildPlayerScoreSub",
      "Index IsUnif Level1 Level2 ScoreSub AwardS AwardB\n"
      "w 1 60 90 15 [[9]] [[9]]\na 0 1 79 10 [[1]] [[2]]\nb 0 80 90 20 [[3]] [[4]]\nc 1 80 90 30 [[5]] "
      "[[6]]\n"
      "d 0 80 90 40 [[7]] [[8]]");
  table(
      "GuildPlayerScore",
      "Index IsUnif Level1 Level2 Ranking1 Ranking2 AwardB\n"
      "a 0 1 79 1 9 [[1]]\nb 0 80 90 1 1 [[2]]\nc 0 80 90 2 5 [[3]]");
  join();
  EXPECT_EQ(rankReward(1), List<List<int64_t>>{}) << "no zone is known";
  receive(msg::GS2U_RequestGCInfoRet{.m_b = {{"Larks"}}});
  const auto stages = stageRewards();
  ASSERT_EQ(stages.size(), 2);
  EXPECT_EQ(stages[1].points, 40);
  EXPECT_EQ(stages[1].items, (List<List<int64_t>>{{8}}));
  EXPECT_EQ(rankReward(5), (List<List<int64_t>>{{3}}));
  EXPECT_EQ(rankReward(6), List<List<int64_t>>{});
}

TEST_F(Contest, GivesItsKingsADailyReward) {
  // Row 1 applies: row 2 begins at level 90 and row 3 is for zone 2.
  table(
      "GuildPalace",
      "ID Lv IsUnif Zone Rank AwardMember5 AwardLeader BuffID TitleID\n"
      "1 1 0 1 1 [[0,1,2001,0,3]] [[0,1,2002,0,4]] [[0,51],[0,52]] [[0,71],[0,72]]\n"
      "2 90 0 1 1 [] [] [[0,53]] []\n3 1 0 2 1 [] [] [[0,54]] []");
  table("BuffBase", "ID Name\n51 Might\n52 Luck\n53 Fame\n54 Gold");
  table("title", "ID Icon\n71 A\n72 B");
  join();
  openTemple();
  EXPECT_EQ(column("GodTempleMainPanel", "King/Buffs", "Name"), "Might|Luck");
  EXPECT_TRUE(sees("GodTempleMainPanel", "King/Titles/1"));
  EXPECT_TRUE(sees("GodTempleMainPanel", "King/Leader/Award"));
  EXPECT_FALSE(canTakeTempleReward());
  receive(msg::GS2U_RequestGCResultRet{.m_t1 = 2, .m_guild_name = "Larks"});
  EXPECT_TRUE(canTakeTempleReward());
  EXPECT_EQ(templeReward().size(), 1);
  press("GodTempleMainPanel", "King/Btn_Take");
  sent<msg::U2GS_GCGetDailyAward>();
  // A refusal must leave the reward available, so the button works again. Success takes it away
  // until the next day, here 86400 seconds later.
  receive(msg::GS2U_GCGetDailyAwardRet{.m_err_code = 9});
  EXPECT_EQ(floatTexts(), "The server refuses that: 9");
  press("GodTempleMainPanel", "King/Btn_Take");
  receive(msg::GS2U_GCGetDailyAwardRet{});
  EXPECT_ANY_THROW(press("GodTempleMainPanel", "King/Btn_Take")) << "taken";
  tick(86400);
  press("GodTempleMainPanel", "King/Btn_Take");
  sent<msg::U2GS_GCGetDailyAward>();
}

}  // namespace
