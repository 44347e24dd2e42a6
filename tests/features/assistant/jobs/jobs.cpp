/*
 * Plays the assistant's jobs against a headless game in which the test itself is the server.
 * Day::begin() logs the player in and starts one job; after that a test hands in server messages,
 * lets seconds pass and compares the requests and scene orders that came of it. Both logs are
 * emptied as they are read, so the order of those looks matters as much as the order of the
 * messages. Carts, Treasury and Runs extend Day with the tables and the state that their own jobs
 * depend on.
 */
#include <set>

#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/timer.h"
#include "features/assistant/AssistantJob.h"
#include "features/assistant/AssistantManager.h"
#include "features/duels/DuelManager.h"
#include "features/wars/border/BorderInvasionManager.h"
#include "headless/GameStates.h"
#include "headless/Tasks.h"
#include "host/Walking.h"
#include "schema/AshuraManager.h"
#include "schema/BorderInvasionManager.h"
#include "schema/DemonSquareManager.h"
#include "schema/DragonCityManager.h"
#include "schema/DuelManager.h"
#include "schema/DungeonHubManager.h"
#include "schema/DungeonManager.h"
#include "schema/EscortManager.h"
#include "schema/FlameDemonManager.h"
#include "schema/GuildCampManager.h"
#include "schema/GuildContestManager.h"
#include "schema/GuildDefenceManager.h"
#include "schema/ItemBagMessage.h"
#include "schema/ItemBags.h"
#include "schema/MeleeManager.h"
#include "schema/QuizManager.h"
#include "schema/RingFightManager.h"
#include "schema/RoomManager.h"
#include "schema/SOSManager.h"
#include "schema/ServerSwitchManager.h"
#include "schema/ServerValueManager.h"
#include "schema/WorldServer.h"
#include "shared/dungeons/hub/DungeonHubManager/DungeonHubManager.h"
#include "tests/features/guild/InGuild.h"

namespace {

// begin() has the assistant play one job. asked() tells the names of the requests that went to the server
// since the last look, and askedOfScene() what the engine's scene was asked to do.
struct Day : InGuild {
  Day() {
    table(
        "HelperTrusteeshipNew",
        "ID Set\n1 []\n10 [[15,1],[16,0],[17,1]]\n12 [[18,1],[19,1]]\n13 []\n14 []\n15 "
        "[[22,1],[27,0],[28,1],[29,1]]\n"
        "16 [[20,1]]\n17 []\n18 []\n19 []\n20 []\n21 [[30,1]]\n22 [[8,1],[33,0]]\n24 []\n25 []\n");
    // The tests enter maps by these ids. Where a server message names a MapAi instead, the two
    // have to agree: the room of the ring fight says 13, which is map 1310001 here.
    table(
        "Mapsetting",
        "ID MapAi\n2000000 999\n2110000 106\n2110001 107\n3300001 33\n3300002 34\n1700001 14\n2900002 "
        "32\n2108000 "
        "104\n2109002 2\n2340001 21\n88 102\n1210001 12\n1310001 13\n9 110\n");
  }
  void begin(int64_t job) {
    logIn();
    opens({311});
    receive(msg::GS2U_ActivityOpenList{{{255}}});
    join();
    tick();
    AssistantManager::startJobs({{job, true}});
    // Drops what the login and the start have sent, so that the first look of a test sees only
    // what came later.
    asked(), askedOfScene();
  }
  void seconds(int64_t count) {
    for (; count > 0; --count) tick(1);
  }
  static std::string asked() {
    std::string all;
    // The exchange leaves an empty record behind, so the next call starts from nothing. Each name
    // is followed by a space, the last one too, which is why the expected strings end in one.
    for (const auto& record : std::exchange(headless::net::sentRecords(), {}))
      all += str(findRecord(record.id)->name(), ' ');
    return all;
  }
  static int64_t now() { return int64_t(timer::time()); }
};

TEST_F(Day, FightsAreGoneToAndLeft) {
  table("dcitywar", "ID MapID\n4 88\n");
  struct Case {
    int64_t job, map;
    std::string_view asks, enters;
    Function<void()> tell;
  };
  // Each case holds the question that a job has to ask first, the server's answer that the fight
  // is open, and the request to enter that has to follow. For job 19 the answer names manor 4,
  // which the table above leads to map 88.
  const Case cases[] = {
      {13, 1700001, "U2GS_RequesYanMoInfo ", "U2GS_YanMoRequestEnterMap ",
       [this] {
         receive(msg::GS2U_RequesYanMoInfoRet{.m_start_time = now() - 5, .m_end_time = now() + 900});
       }},
      {14, 2110000, "U2GS_MeleeState ", "U2GS_MeleeEnter ", [this] { receive(msg::GS2U_MeleeState{1}); }},
      {18, 2110001, "U2GS_AshuraState ", "U2GS_AshuraEnter ", [this] { receive(msg::GS2U_AshuraState{1}); }},
      {19, 88, "U2GS_GetManorInfo ", "U2GS_EnterManorWar ",
       [this] { receive(msg::GS2U_GetManorInfoRet{.m_ac_state = 3, .m_atk_manor_id = 4}); }},
  };
  for (const Case& each : cases) {
    SCOPED_TRACE(each.job);
    begin(each.job);
    seconds(1);
    EXPECT_EQ(asked(), each.asks);
    each.tell();
    seconds(4);
    EXPECT_EQ(asked(), each.enters);
    enter(each.map);
    seconds(3);
    EXPECT_EQ(JobRunner::job(), each.job);
    EXPECT_EQ(asked(), "") << "it stays";
    enter(city);
    seconds(1);
    EXPECT_EQ(JobRunner::job(), 0);
    AssistantManager::stopJobs();
  }
}

TEST_F(Day, NobodyIsHeldUpForWhatItAsks) {
  for (const AssistantJob* job : AssistantJob::all()) {
    begin(job->definition.id);
    headless::net::sentRecords().clear();
    for (int64_t second = 0; second < 3; ++second) {
      seconds(1);
      EXPECT_FALSE(headless::net::isWaiting()) << "job " << job->definition.id << ": " << asked();
    }
    AssistantManager::stopJobs();
  }
}

TEST_F(Day, WhoeverWaitsForAnAnswerStillDoes) {
  begin(14);
  // This request isn't the job's own, so the client does wait for its answer. The job asks its
  // question a second later, and that must not end the waiting for the earlier one.
  send(msg::U2GS_GetManorInfo{});
  asked();
  seconds(1);
  EXPECT_EQ(asked(), "U2GS_MeleeState ");
  EXPECT_TRUE(headless::net::isWaiting());
  AssistantManager::stopJobs();
}

TEST_F(Day, HoursThatWereToldBeforeAreAskedAnew) {
  for (auto [job, asks] : {std::pair(13, "U2GS_RequesYanMoInfo "), {21, "U2GS_RequestXOInfo "}}) {
    begin(job);
    // The hours of both jobs are told in either round, and they begin 900 seconds from now. A job
    // that relied on them would have no reason to ask; after the restart it has to do so within a
    // second.
    receive(msg::GS2U_RequesYanMoInfoRet{.m_start_time = now() + 900, .m_end_time = now() + 999});
    receive(msg::GS2U_RequestXOInfoRet{.m_start_time = now() + 900, .m_end_time = now() + 999});
    AssistantManager::stopJobs();
    asked();
    AssistantManager::startJobs({{job, true}});
    seconds(1);
    EXPECT_EQ(asked(), asks);
    AssistantManager::stopJobs();
  }
}

TEST_F(Day, WhereNoTaskComesTheNextJobHasItsTurn) {
  begin(1);
  AssistantManager::startJobs({{1, true}, {18, true}});
  // The patience with a task that doesn't come ends between 30 and 70 seconds: job 1 is still on
  // after the first wait, and job 18 has asked its question by the end of the second.
  seconds(30);
  EXPECT_EQ(JobRunner::job(), 1) << "the next one may take a moment";
  EXPECT_EQ(asked(), "");
  seconds(40);
  EXPECT_EQ(asked(), "U2GS_AshuraState ");
}

TEST_F(Day, ATaskThatOnlyThePlayerCanDoHoldsNothingUpForLong) {
  begin(1);
  AssistantManager::startJobs({{1, true}, {18, true}});
  headless::tasks().bounty = HostTaskManager::Task{.id = 5};
  seconds(290);
  // Progress starts the patience anew. As it comes after 290 seconds, job 1 is still on after 580;
  // 20 seconds later, 310 after the progress, the next job has its turn.
  headless::tasks().bounty->m_progress = 1;
  seconds(290);
  EXPECT_EQ(JobRunner::job(), 1);
  asked();
  seconds(20);
  EXPECT_EQ(asked(), "U2GS_AshuraState ");
  for (int64_t minute = 0; minute < 60; ++minute) {
    seconds(60);
    EXPECT_NE(JobRunner::job(), 1) << "it was tried already";
  }
  headless::tasks().bounty->m_progress = 2;
  seconds(60);
  EXPECT_EQ(JobRunner::job(), 1) << "the player has begun it";
}

TEST_F(Day, TheQuizGetsOneAnswerAndIsLeftAfterItsResult) {
  begin(21);
  seconds(1);
  sent<msg::U2GS_RequestXOInfo>();
  const int64_t start = now() - 5;
  receive(msg::GS2U_RequestXOInfoRet{.m_start_time = start, .m_end_time = start + 900});
  seconds(4);
  sent<msg::U2GS_RequestXOEnterMap>();
  enter(3300002);
  seconds(8);
  EXPECT_EQ(sent<msg::U2GS_XOReply>().m_answer, 1);
  EXPECT_TRUE(sentNothing());
  receive(msg::GS2U_XOResult{.m_rank = 4});
  seconds(4);
  EXPECT_TRUE(sentNothing());
  seconds(3);
  EXPECT_EQ(sent<msg::U2GS_RequestEnterMap>().m_mapDataID, 0);
  enter(city);
  // The server repeats the same hours each minute. They last 900 seconds from their start, so
  // these ten minutes still fall within them, and the job must not go in again. The text EnterMap
  // is found in U2GS_RequestXOEnterMap as well as in U2GS_RequestEnterMap.
  for (int minute = 0; minute < 10; ++minute) {
    seconds(60);
    receive(msg::GS2U_RequestXOInfoRet{.m_start_time = start, .m_end_time = start + 900});
  }
  EXPECT_EQ(asked().find("EnterMap"), std::string::npos) << "its hours aren't over, but the quiz is";
}

TEST_F(Day, AtTheFeastDrinksAreOrderedUntilTheServerRefuses) {
  // Drink 1 costs 50 of currency 1 and drink 2 costs 20 of currency 0. The balances below pay for
  // two of the first and one of the second.
  table("GuildDinneDrink", "ID DrinkLimit DrinkCost\n1 2 [[1,50]]\n2 5 [[0,20]]\n");
  begin(12);
  money(1, 100), money(0, 20);
  const int64_t start = now() - 100;
  receive(msg::GS2U_GuildCampInfoSync{
      .m_info = {msg::GuildCampInfo{}},
      .m_start_timestamp = start,
      .m_boss_timestamp = start + 900,
      .m_end_timestamp = start + 999});
  seconds(4);
  sent<msg::U2GS_EnterGuildCamp>();
  enter(2108000);
  seconds(14);
  EXPECT_TRUE(sentNothing());
  seconds(5);
  EXPECT_EQ(sent<msg::U2GS_GuildCampDrink>().m_type, 1);
  // An order takes two messages: this one accepts it, and the update of the camp counts it. Only
  // then may the next drink be ordered. A refusal, like error code 5 below, needs no update and
  // leads straight on to drink 2.
  receive(msg::GS2U_GuildCampDrinkRet{});
  seconds(1);
  EXPECT_TRUE(sentNothing()) << "not counted yet";
  receive(msg::GS2U_GuildCampInfoUpdate{});
  seconds(1);
  EXPECT_EQ(sent<msg::U2GS_GuildCampDrink>().m_type, 1);
  receive(msg::GS2U_GuildCampDrinkRet{.m_err_code = 5});
  seconds(1);
  EXPECT_EQ(sent<msg::U2GS_GuildCampDrink>().m_type, 2);
  money(0, 19);
  receive(msg::GS2U_GuildCampDrinkRet{});
  seconds(2);
  EXPECT_TRUE(sentNothing()) << "too poor by one";
  enter(city);
  seconds(1);
  EXPECT_EQ(JobRunner::job(), 0);

  AssistantManager::stopJobs();
  // Counts the last drink, and the 20 below would pay for another of the second kind. What keeps
  // the job silent is then the options alone; it stays at the feast without ordering.
  receive(msg::GS2U_GuildCampInfoUpdate{});
  for (const auto& option : AssistantManager::options(12)) option.setting.set(false);
  money(0, 20);
  enter(2108000);
  AssistantManager::startJobs({{12, true}});
  seconds(5);
  EXPECT_EQ(JobRunner::job(), 12);
  EXPECT_TRUE(sentNothing()) << "the player wants none";
}

TEST_F(Day, TheDefenceIsReinforcedAsFarAsTheDiamondsGo) {
  // Reinforce_Consume holds the prices: 100 of currency 0, 10 of currency 1 and 30 of currency 0.
  // Out of 241 the first is paid twice, which leaves 41, and the third once, which leaves 11.
  // PositionStatus has the place that the player walks to, 12 and 34.
  table(
      "GuildProtect",
      "ID Reinforce Reinforce_Consume Jurisdiction CallBoss_Consume PositionStatus\n"
      "2900002 [[1,0,0,5,3,2],[2,0,0,8,5,3],[3,0,0,9,2,4]] [[0,0,100],[0,1,10],[0,0,30]] [4,5] [2001,500] "
      "[[0,12,34]]\n");
  begin(15);
  seconds(1);
  sent<msg::U2GS_GetGuildGuardInfo>();
  receive(msg::GS2U_GetGuildGuardInfo{now() - 1});
  seconds(4);
  sent<msg::U2GS_EnterGuildGuardMap>();
  // After result 2732 the job asks for nothing more during 20 seconds. A restart forgets that, so
  // the entry is asked for again below.
  receive(msg::GS2U_RequestEnterMapResult{.m_result = 2732});
  asked();
  seconds(20);
  EXPECT_EQ(asked(), "") << "it was won already";
  AssistantManager::stopJobs();
  AssistantManager::startJobs({{15, true}});
  seconds(4);
  sent<msg::U2GS_EnterGuildGuardMap>();
  money(0, 241);
  enter(2900002);
  receive(msg::GS2U_GuildGuardInfoSync{});
  askedOfScene();
  seconds(2);
  EXPECT_EQ(asked(), "U2GS_GuildGuardJiaGu U2GS_GuildGuardJiaGu U2GS_GuildGuardJiaGu ")
      << "241: two for 100, and one for 30";
  EXPECT_EQ(askedOfScene(), "MoveTo 12.0 34.0|");

  join(5, 500);
  // The options come as three reinforcements and then the call for the boss. The balance was never
  // told to change, so it is 241 in each round: with the third reinforcement off, two of the first
  // remain, and the boss is called only in the second round.
  const auto options = AssistantManager::options(15);
  options[1].setting.set(true);  // this reinforcement takes another currency
  options[2].setting.set(false);
  for (const bool callsBoss : {false, true}) {
    options[3].setting.set(callsBoss);
    AssistantManager::stopJobs();
    AssistantManager::startJobs({{15, true}});
    seconds(2);
    EXPECT_EQ(
        asked(),
        str("U2GS_GuildGuardJiaGu U2GS_GuildGuardJiaGu ", callsBoss ? "U2GS_GuildGuardCallBoss " : ""));
  }
}

struct Carts : Day {
  static constexpr int64_t escort = 10, poor = 2, best = 4;
  Carts() {
    // Convoy_StartNPC ends in the place to which the job flies, 20 and 30. Of the two carts, 4 is
    // the better one, with a Character of 3 against 1.
    table("globalSetup", "ID Param\nConvoyNum 3\nConvoyFreeRNum 2\n");
    table("globalSetupText", "ID Param2\nConvoy_StartNPC [[2000000,20,30]]\n");
    table("ConvoyNew", "ID CarID Character\n4 72 3\n2 71 1\n");
  }
  // Opens the convoys only once the job is running: the function 98, the activity 79 and last the
  // cart that the player has. The test of the server's switch leaves out the activity, and the job
  // then does nothing.
  void wait(int64_t cart) {
    begin(escort);
    opens({98});
    receive(msg::GS2U_ActivityOpenList{{{255}, {79}}});
    receive(msg::GS2U_sendConvoyInfo{.m_award_id = cart});
  }
};

TEST_F(Carts, ACartIsImprovedInsuredAndSentOff) {
  wait(poor);
  seconds(2);
  EXPECT_EQ(askedOfScene(), "FlyTo 20.0 30.0|");
  seconds(2);
  EXPECT_EQ(sent<msg::U2GS_refreshQuality>().m_isMax, 0);
  // The server answers an exchange in two messages, the result first and the new cart after it.
  // Between them the job still knows cart 2 and must not send it off.
  receive(msg::GS2U_refreshQualityResult{});
  seconds(1);
  EXPECT_EQ(asked().find("U2GS_StartConvoy"), std::string::npos) << "the new cart is told later";
  receive(msg::GS2U_sendConvoyInfo{.m_award_id = 4});
  seconds(3);
  sent<msg::U2GS_InsureConvoy>();
  receive(msg::GS2U_sendConvoyInfo{.m_award_id = 4, .m_insured = 1});
  seconds(1);
  sent<msg::U2GS_StartConvoy>();
  receive(msg::GS2U_sendConvoyInfo{.m_start_time = now(), .m_award_id = 4, .m_insured = 1});
  seconds(2);
  EXPECT_EQ(JobRunner::job(), 10);
  // The job is 10 before and after the award, so only its step can show that the ride has ended.
  const int64_t rides = JobRunner::step();
  receive(msg::GS2U_ConvoyAward{.m_exp = 7});
  EXPECT_GT(JobRunner::step(), rides);
}

TEST_F(Carts, NoCartIsAskedForWhileTheServersSwitchIsOff) {
  begin(escort);
  opens({98});
  floatTexts();
  seconds(9);
  EXPECT_EQ(askedOfScene(), "");
  EXPECT_EQ(floatTexts(), "");
}

TEST_F(Carts, ACartThatIsStillExchangedIsntSentOff) {
  wait(poor);
  seconds(4);
  sent<msg::U2GS_refreshQuality>();
  // Here the result takes 7 seconds and the new cart another 4. The job has to bear both waits
  // without giving up and without sending off the old cart.
  seconds(7);
  receive(msg::GS2U_refreshQualityResult{});
  seconds(4);
  EXPECT_EQ(JobRunner::job(), 10);
  EXPECT_EQ(floatTexts().find("isn't over"), std::string::npos);
  receive(msg::GS2U_sendConvoyInfo{.m_award_id = 4});
  seconds(2);
  sent<msg::U2GS_InsureConvoy>();
}

TEST_F(Carts, ACartThatTheServerDoesntExchangeIsSentOffAsItIs) {
  wait(poor);
  seconds(4);
  sent<msg::U2GS_refreshQuality>();
  // Result 5 is a refusal, after which no new cart follows, so the job must not wait for one.
  receive(msg::GS2U_refreshQualityResult{5});
  seconds(4);
  sent<msg::U2GS_StartConvoy>();
}

TEST_F(Carts, ACartThatCantBeInsuredIsSentOffWithout) {
  wait(best);
  seconds(4);
  sent<msg::U2GS_InsureConvoy>();
  seconds(5);
  sent<msg::U2GS_StartConvoy>();
}

TEST_F(Day, TheBestCartIsPaidForOnce) {
  // Convoy_Orange_God is 30 and the player gets 90 below, enough for three tries. That only one is
  // made is thus the job's own limit and not a lack of money.
  table("globalSetup", "ID Param\nConvoyNum 3\nConvoy_Orange_God 30\n");
  table("globalSetupText", "ID Param2\nConvoy_StartNPC [[2000000,20,30]]\n");
  table("ConvoyNew", "ID CarID Character\n2 71 1\n");
  begin(10);
  opens({98});
  AssistantManager::options(10)[1].setting.set(true);
  money(0, 90);
  receive(msg::GS2U_ActivityOpenList{{{255}, {79}}});
  receive(msg::GS2U_sendConvoyInfo{.m_award_id = 2});
  seconds(4);
  EXPECT_EQ(sent<msg::U2GS_refreshQuality>().m_isMax, 1);
  receive(msg::GS2U_refreshQualityResult{});
  receive(msg::GS2U_sendConvoyInfo{.m_award_id = 2});
  seconds(3);
  sent<msg::U2GS_StartConvoy>();
  EXPECT_EQ(asked().find("refreshQuality"), std::string::npos) << "though it wasn't a better one";

  AssistantManager::stopJobs();
  receive(msg::GS2U_sendConvoyInfo{.m_award_id = 2});
  AssistantManager::options(10)[1].setting.set(false);
  AssistantManager::startJobs({{10, true}});
  seconds(4);
  EXPECT_EQ(asked().find("refreshQuality"), std::string::npos) << "the player wants none";
}

struct Treasury : Day {
  Treasury() {
    table(
        "FunctionFore",
        "ID Oder TimeStart TimeEnd Week WeekUnite\n333 1 0 86400 [1,2,3,4,5,6,7] [1,2,3,4,5,6,7]\n");
    table("BorderTreasuryBase", "ID Frequency\n2109002 3\n");
    // Tells the season while the job runs, stops it, and starts it again on the map of the
    // treasury. Each test thus begins with a job that finds the player inside already.
    begin(24);
    opens({319, 330, 333});
    receive(msg::GS2U_WorldServerForeShowInfo{.m_state = 9});
    receive(msg::GS2U_border_war_season_info{now() - 9000, now() + 90000, 120, 3});
    receive(msg::GS2U_ActivityOpenList{{{255}, {262}, {441}, {444}}});
    AssistantManager::stopJobs();
    enter(2109002);
    AssistantManager::startJobs({{24, true}});
  }
};

TEST_F(Treasury, IsLeftAtOnceIfItHasNoBosses) {
  receive(msg::GS2U_DemonsBorderBossListSync{});
  seconds(10);
  sent<msg::U2GS_ExitDemonsBorder>();
}

TEST_F(Treasury, TheNearestBossComesFirst) {
  using Boss = msg::TreasureBosses::Boss_list;
  msg::GS2U_DemonsBorderBossListSync all;
  // Boss 5 is the nearest at 20 but isn't born, so the way leads to 4 at 40 and then to 3 at 90. A
  // boss dies by an update that leaves m_is_born unset. Once both are gone, the job leaves without
  // waiting for 5.
  all.m_boss_list = {
      Boss{.m_boss_id = 3, .m_x = 90, .m_is_born = true}, Boss{.m_boss_id = 4, .m_x = 40, .m_is_born = true},
      Boss{.m_boss_id = 5, .m_x = 20}};
  receive(all);
  auto dies = [this](int64_t boss) {
    msg::GS2U_DemonsBorderBossListUpdate news;
    news.m_boss_list = {Boss{.m_boss_id = boss}};
    receive(news);
  };
  askedOfScene();
  seconds(10);
  EXPECT_TRUE(askedOfScene().starts_with("MoveTo 40.0 0.0|"));
  asked();
  dies(4);
  seconds(6);
  EXPECT_TRUE(askedOfScene().starts_with("MoveTo 90.0 0.0|"));
  dies(3);
  seconds(5);
  sent<msg::U2GS_ExitDemonsBorder>();
  enter(city);
  // The red mark is still on after the visit, so the job can't go by it alone: for ten minutes it
  // must not ask to enter.
  EXPECT_TRUE(BorderInvasionManager::isSnatchRed());
  seconds(600);
  EXPECT_EQ(asked().find("U2GS_EnterDemonsBorder"), std::string::npos) << "an entry for nothing";
}

TEST_F(Day, DungeonsArePlayedWhileRunsOrCardsAreLeft) {
  // Both dungeons share a map and differ in their stars below. The job has to pick 2340001, which
  // has 3, and not 2340002, which has none.
  table("DungeonBaseNew", "ID Type Oder MapID\n2340001 21 [1,1,1] 2340001\n2340002 21 [1,2,1] 2340001\n");
  begin(22);
  opens({150});
  receive(msg::GS2U_ActivityOpenList{{{255}, {140}}});
  auto tell = [this](int64_t used) {
    receive(msg::GS2U_ActiveExtendDungeonInfo{
        {{.m_type = 1,
          .m_fightCount = used,
          .m_maxFightCount = 2,
          .m_dungeonList = {{.m_dungeonID = 2340001, .m_star = 3}, {.m_dungeonID = 2340002, .m_star = 0}}}}});
  };
  tell(1);
  seconds(5);
  EXPECT_EQ(sent<msg::U2GS_EnterActiveExtendDungeon>().m_dungeonID, 2340001);
  enter(2340001);
  seconds(2);
  receive(msg::GS2U_ActiveExtendDungeonFightResult{.m_dungeonID = 2340001, .m_cur_star = 3});
  // The run counts as used, 2 of 2, while the player is still inside. The job sends nothing for 4
  // seconds after the result and asks to leave by the seventh.
  tell(2);
  asked();
  seconds(4);
  EXPECT_EQ(asked(), "");
  seconds(3);
  sent<msg::U2GS_RequestEnterMap>();
  enter(city);
  seconds(3);
  EXPECT_EQ(JobRunner::job(), 0) << "no run is left";
}

TEST_F(Day, DungeonsThatAreClosedTodayAreLeftAlone) {
  table("DungeonBaseNew", "ID Type Oder MapID Consume\n2340001 21 [1,1,1] 2340001 [[1,3,5,1]]\n");
  // Function 150 is open all day, but only on weekday 1. The two times lie 86400 seconds apart, so
  // the day alone makes the difference between the rounds.
  table("FunctionFore", "ID Oder TimeStart TimeEnd Week\n150 1 0 86400 [1]\n");
  for (auto [date, plays] : {std::pair{1772445600, true}, {1772532000, false}}) {  // a Monday and a Tuesday
    begin(22);
    opens({150});
    receive(msg::GS2U_ActivityOpenList{{{255}, {140}}});
    timer::set_cur_ser_time(date);
    DungeonHubManager::openHubTab(DungeonHubManager::treasury);  // the hub lists another group of tabs then
    DungeonHubManager::closeHub();
    seconds(1);
    receive(msg::GS2U_ActiveExtendDungeonInfo{
        {{.m_type = 1, .m_maxFightCount = 2, .m_dungeonList = {{.m_dungeonID = 2340001, .m_star = 3}}}}});
    asked();
    seconds(90);
    EXPECT_EQ(asked().find("U2GS_EnterActiveExtendDungeon") != std::string::npos, plays);
    AssistantManager::stopJobs();
  }
}

struct Runs : Day {
  Runs() {
    // The numbers lead from table to table. The dungeon's Consume names row 5 of SuitTime, whose
    // 31 and 32 are rows of vipFun: 2 runs a day, and 1 more that can be bought. PetTimesConsum
    // names row 9 of ConsumptionTime, where the price is 20 of currency 0.
    table("DungeonBaseNew", "ID Type Oder MapID Consume\n2340001 21 [1,1,1] 2340001 [[1,3,5,1]]\n");
    table("SuitTime", "ID RecTimeID MaxBuyTimeID\n5 31 32\n");
    table("vipFun", "ID VIP0\n31 2\n32 1\n");
    table("ConsumptionTime", "ID Step CostCurrType CostCurrCons\n9 1 0 20\n");
    table("globalSetup", "ID Param\nPetTimesConsum 9\n");
  }
  void tell(int64_t all) {  // today's runs, of which none is left
    receive(msg::GS2U_ActiveExtendDungeonInfo{
        {{.m_type = 1,
          .m_fightCount = all,
          .m_maxFightCount = all,
          .m_dungeonList = {{.m_dungeonID = 2340001, .m_star = 3}}}}});
  }
  bool buysNow() {
    seconds(5);
    return asked().find("U2GS_buyDungeonFightCount") != std::string::npos;
  }
  void begins(std::set<int64_t> chosen) {
    begin(22);
    // Sets the options that aren't chosen as well, so that neither the table nor an earlier round
    // decides for a test.
    for (const auto& option : AssistantManager::options(22, 1))
      option.setting.set(chosen.contains(option.id));
    // Exactly the price of one run. A test that needs another balance has to set it after this
    // call.
    money(0, 20);
    opens({150});
    receive(msg::GS2U_ActivityOpenList{{{255}, {140}}});
    tell(2);
  }
  bool buys(std::set<int64_t> chosen) {
    begins(std::move(chosen));
    const bool buys = buysNow();
    AssistantManager::stopJobs();
    return buys;
  }
};

TEST_F(Runs, AreBoughtIfThePlayerWantsThat) {
  EXPECT_FALSE(buys({}));
  begins({33});
  money(0, 19);
  EXPECT_FALSE(buysNow()) << "too poor by one";
  AssistantManager::stopJobs();
  EXPECT_TRUE(buys({33}));
}
TEST_F(Runs, AreNotBoughtInPlaceOfACard) {
  table("Item", "ID Name\n1105001 Card\n");
  table("HelperTrusteeshipNew", "ID Set\n22 [[8,1],[33,0]]\n");
  begins({8});
  receive(msg::GS2U_item_bag_change{1, 100, 0, {{.m_id = 9, .m_cfg_id = 1105001, .m_amount = 1}}, {}});
  forgetSent();
  seconds(5);
  EXPECT_EQ(asked(), "U2GS_UseItem ");
}
TEST_F(Runs, AreBoughtAlsoAfterThoseOfAnotherDungeonWereRefused) {
  // Allows 5 bought runs instead of 1, so that the limit isn't what stops the second purchase. A
  // refusal for 2340001, the dungeon in question, does stop it; one for 2390001 changes nothing.
  // That the second round buys at all shows that a restart forgets the refusal.
  table("vipFun", "ID VIP0\n31 2\n32 5\n");
  for (int64_t refused : {2340001, 2390001}) {
    begins({33});
    EXPECT_TRUE(buysNow());
    receive(msg::GS2U_buyDungeonFightCountResult{.m_result = 4, .m_dungeonID = refused});
    EXPECT_EQ(buysNow(), refused != 2340001);
    AssistantManager::stopJobs();
  }
}
TEST_F(Day, ARunOfTheSquareThatIsRefusedIsAskedForOnce) {
  table("HelperTrusteeshipNew", "ID Set\n3 [[3,1],[4,0],[5,0],[6,1]]\n");
  table("DungeonBaseNew", "ID Type Consume\n2370001 25 [[1,3,23,1]]\n");
  table("SuitTime", "ID RecTimeID MaxBuyTimeID\n23 31 32\n");
  table("vipFun", "ID VIP0\n31 2\n32 5\n");
  table("ConsumptionTime", "ID Step CostCurrType CostCurrCons\n23 1 0 20\n");
  begin(3);
  // This would pay for four runs at 20 each, and vipFun allows 5. So neither money nor the limit
  // explains why the job doesn't ask again after the refusal.
  money(0, 90);
  opens({165, 180});
  receive(msg::GS2U_ActivityOpenList{{{255}, {154}, {58}}});
  receive(msg::GS2U_DungeonTeamExpInfo{.m_maxFightCount = 1, .m_fightCount = 1});
  seconds(5);
  EXPECT_NE(asked().find("U2GS_buyDungeonFightCount"), std::string::npos);
  receive(msg::GS2U_buyDungeonFightCountResult{.m_result = 4});  // a refusal may leave out the dungeon
  seconds(9);
  EXPECT_EQ(asked().find("U2GS_buyDungeonFightCount"), std::string::npos);
}
TEST_F(Runs, AreNotBoughtAgainForADungeonThatWasLost) {
  table("vipFun", "ID VIP0\n31 2\n32 5\n");
  begins({33});
  money(0, 900);
  const auto loses = [this] {
    // A result without m_cur_star is a lost run. With 900 in hand and 5 runs to buy, the player
    // could go on, but the job must not spend more on a dungeon that it loses.
    receive(msg::GS2U_ActiveExtendDungeonFightResult{.m_dungeonID = 2340001});
    tell(2);
  };
  EXPECT_TRUE(buysNow());
  loses();
  seconds(600);
  EXPECT_EQ(asked().find("U2GS_buyDungeonFightCount"), std::string::npos);
  AssistantManager::stopJobs();
  EXPECT_TRUE(buys({33})) << "the player begins anew";
}
TEST_F(Runs, AreNotBoughtWhereOnlyTheJobMayBeginForThem) {
  table("HelperTrusteeshipNew", "ID Set\n22 [[3,0],[33,0]]\n");
  // Here it takes both options: 33 to buy and 3 to let the job begin the dungeon. Neither leads to
  // a purchase alone.
  EXPECT_FALSE(buys({33}));
  EXPECT_FALSE(buys({3}));
  EXPECT_TRUE(buys({3, 33}));
}

// A player who starts the assistant on the map of a job that they haven't chosen only wants that fight
// brought to its end.
TEST_F(Day, ADungeonThatWasEnteredByHandIsTheOnlyOne) {
  table("DungeonBaseNew", "ID Type Oder MapID\n2340001 21 [1,1,1] 2340001\n");
  begin(22);
  AssistantManager::stopJobs();
  opens({150});
  receive(msg::GS2U_ActivityOpenList{{{255}, {140}}});
  receive(msg::GS2U_ActiveExtendDungeonInfo{
      {{.m_type = 1, .m_maxFightCount = 2, .m_dungeonList = {{.m_dungeonID = 2340001, .m_star = 3}}}}});
  enter(2340001);
  // False marks a job that the player hasn't chosen. Two runs were told as left, so it is this
  // mark that must keep the job from entering a dungeon again after the fight.
  AssistantManager::startJobs({{22, false}});
  seconds(2);
  receive(msg::GS2U_ActiveExtendDungeonFightResult{.m_dungeonID = 2340001, .m_cur_star = 3});
  seconds(7);
  enter(city);
  asked();
  seconds(9);
  EXPECT_EQ(asked().find("U2GS_EnterActiveExtendDungeon"), std::string::npos);
}

// After a lost connection the server doesn't tell again that the run is over.
TEST_F(Day, ADungeonThatEndedBeforeTheConnectionWasLostIsLeft) {
  begin(22);
  enter(2340001);
  AssistantManager::startJobs({{22, true}});
  seconds(2);
  receive(msg::GS2U_ActiveExtendDungeonFightResult{.m_dungeonID = 2340001, .m_cur_star = 3});
  // The connection is lost in the pause between the result and leaving. Afterwards the server only
  // puts the player back on the map, so the job has to know from before that the run is over.
  seconds(2);
  headless::loseConnection();
  receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = 2340001});
  tick();
  asked();
  seconds(9);
  EXPECT_NE(asked().find("U2GS_RequestEnterMap"), std::string::npos);
}

TEST_F(Day, InADungeonThatWasEnteredByHandThePotionOfItsTabIsDrunk) {
  table("HelperTrusteeshipNew", "ID Set\n22 [[1,0]]\n");
  table("Item", "ID Name\n1100037 Potion\n");
  begin(22);
  opens({150});
  receive(msg::GS2U_ActivityOpenList{{{255}, {140}}});
  enter(2340001);
  receive(msg::GS2U_item_bag_change{1, 100, 0, {{.m_id = 9, .m_cfg_id = 1100037, .m_amount = 1}}, {}});
  AssistantManager::options(22, 1)[0].setting.set(true);
  AssistantManager::startJobs({{22, true}});
  asked();
  // No message takes the potion out of the bag, so it seems to be there all along. It must still
  // be asked for only once in these 61 seconds.
  seconds(61);
  EXPECT_EQ(asked(), "U2GS_UseItem ");
}

TEST_F(Day, DuelsFollowEachOtherWhileThereAreAny) {
  constexpr int64_t ground = 1210001;
  begin(16);
  opens({206});
  receive(msg::GS2U_ActivityOpenList{{{255}, {76}}});
  // Marks the daily award as taken, so that no claim for it gets in between the duels.
  auto tell = [this](int64_t fights) {
    receive(msg::GS2U_GetOneFightRet{
        .m_office = 2,
        .m_activityStartTime = now() - 60,
        .m_activityStopTime = now() + 600,
        .m_fightCount = fights,
        .m_isGetDayAward = true});
  };
  forgetSent();
  seconds(1);
  sent<msg::U2GS_GetOneFightInfo>();
  tell(1);
  seconds(3);
  sent<msg::U2GS_GetOneFightInfo>();
  tell(1);
  tick();
  EXPECT_TRUE(isOpen("1V1MainPanel"));
  receive(msg::GS2U_OneFightRingAttainmentRet{});
  seconds(4);
  EXPECT_EQ(sent<msg::U2GS_ChangeOneFightMatchState>().m_state, 1);
  EXPECT_TRUE(DuelManager::isAuto());
  receive(msg::GS2U_ChangeOneFightMatchStateRet{.m_state = 1});
  enter(ground);
  seconds(3);
  EXPECT_EQ(asked().find("U2GS_RequestEnterMap"), std::string::npos);
  // Being on the ground is no reason to leave, but the settled duel is. Back in the city, a count
  // of 0 duels ends the job, which then closes the panel and switches auto off again.
  receive(msg::GS2U_OneFightSettleResult{.m_isWin = 1});
  seconds(3);
  EXPECT_NE(asked().find("U2GS_RequestEnterMap"), std::string::npos);
  enter(city);
  seconds(3);
  tell(0);
  seconds(12);
  EXPECT_EQ(JobRunner::job(), 0) << "that was the last one";
  EXPECT_FALSE(isOpen("1V1MainPanel"));
  EXPECT_FALSE(DuelManager::isAuto()) << "as the player has it";
}

TEST_F(Day, EachRewardOfTheDuelsIsClaimedHoweverLateTheAnswers) {
  table("Fight1V1Task", "ID CondPara\n1 [0,1]\n11 [0,1]\n12 [0,1]\n");
  begin(16);
  opens({206});
  receive(msg::GS2U_ActivityOpenList{{{255}, {76}}});
  // Without m_fightCount no duel is left to fight, and the rewards have to be claimed all the
  // same. The daily award isn't marked as taken, so its claim needs an answer too.
  const msg::GS2U_GetOneFightRet duel{.m_office = 2};
  seconds(1);
  receive(duel);
  seconds(3);
  receive(duel);
  receive(msg::GS2U_OneFightRingAttainmentRet{{{1, 1}, {11, 1}, {12, 1}}});
  forgetSent();
  std::set<int64_t> claimed;
  for (int64_t second = 0; second < 30; ++second) {
    seconds(1);
    // Answers go out only in every third second, ten times in all, so a claim can be under way for
    // a while. The set doesn't notice a repeated claim; what counts is that 1, 11 and 12 are all
    // in it.
    if (const auto claim = underWay<msg::U2GS_GainOneFightRingAttainment>(); claim && second % 3 == 0) {
      claimed.insert(claim->m_attainmentDataID);
      receive(msg::GS2U_GainOneFightRingAttainmentRet{.m_attainmentDataID = claim->m_attainmentDataID});
    }
    if (underWay<msg::U2GS_GainOneFightDailyAward>() && second % 3 == 0)
      receive(msg::GS2U_GainOneFightDailyAwardRet{});
  }
  EXPECT_EQ(claimed, (std::set<int64_t>{1, 11, 12}));
}

TEST_F(Day, WhoGetsNoDuelGoesOnWithSomethingElse) {
  begin(16);
  opens({206});
  receive(msg::GS2U_ActivityOpenList{{{255}, {76}}});
  const msg::GS2U_GetOneFightRet duel{
      .m_activityStartTime = now() - 60, .m_activityStopTime = now() + 600, .m_fightCount = 1};
  seconds(1);
  receive(duel);
  seconds(3);
  receive(duel);
  seconds(4);
  EXPECT_EQ(JobRunner::job(), 16);
  forgetSent();
  // The match is turned down with result 5 although a duel is left. The job must then give up its
  // panel instead of staying at it.
  receive(msg::GS2U_ChangeOneFightMatchStateRet{.m_result = 5});
  seconds(8);
  EXPECT_FALSE(isOpen("1V1MainPanel"));
}

TEST_F(Day, TheRingIsFoughtInAsItOpens) {
  table(
      "FunctionFore",
      "ID Oder TimeStart TimeEnd Week WeekUnite\n105 1 0 86400 [1,2,3,4,5,6,7] [1,2,3,4,5,6,7]\n");
  begin(17);
  opens({105});
  forgetSent();
  seconds(1);
  EXPECT_EQ(sent<msg::U2GS_GetCroFightRingInfo>().m_isInvite, 1);
  receive(msg::GS2U_GetCroFightRingRet{.m_season = 4, .m_fightCount = 1});
  seconds(3);
  asked();
  receive(msg::GS2U_GetCroFightRingRet{.m_season = 4, .m_fightCount = 1});
  // The player, whose id is 1, is alone in this room and its master. The job can therefore ask for
  // the match without waiting for anybody.
  receive(msg::GS2U_RoomShortInfo{
      .m_mapAI = 13,
      .m_roomID = 9,
      .m_masterID = 1,
      .m_playerList = {{.m_playerID = 1, .m_playerName = "Mira"}}});
  tick();
  EXPECT_TRUE(isOpen("CrossServerPanel"));
  seconds(2);
  EXPECT_EQ(sent<msg::U2GS_ChangeCroFightRingMatchState>().m_state, 1);
  receive(msg::GS2U_ChangeCroFightRingMatchStateRet{.m_state = 1});
  seconds(2);
  enter(1310001);
  askedOfScene();
  seconds(33);
  EXPECT_NE(askedOfScene().find("PlayerMoveToFight"), std::string::npos);
  receive(msg::GS2U_GetCroFightRingRet{.m_season = 4});
  enter(city);
  seconds(4);
  EXPECT_EQ(JobRunner::job(), 0) << "that was the last fight";
}

TEST_F(Day, AfterHelpTheListBeginsAnew) {
  table("GuildHelpPres", "ID PresLimit\n5 100\n");
  table("Demon", "ID Entry MapType TimePrize\n9 [[1,60]] [1] [3]\n");
  begin(14);
  AssistantManager::startJobs({{14, true}, {25, true}});
  receive(msg::GS2U_MeleeState{0});
  auto tell = [this](int64_t call) {
    receive(msg::GS2U_getHelpRequstRet{
        .m_list = {{.m_help_id = call, .m_map_data_id = 9, .m_player_info = {.m_playerID = 8}}}});
  };
  seconds(1);
  tell(3);
  seconds(2);
  tell(3);
  seconds(3);
  receive(msg::GS2U_respondHelpRet{});
  receive(msg::GS2U_helpState{1});
  enter(9);
  seconds(2);
  EXPECT_EQ(JobRunner::job(), 25);
  // The melee opens while the player is helping. Once the help is over, the list has to be gone
  // through from its front, where 14 stands before 25; going on after 25 would miss it.
  receive(msg::GS2U_MeleeState{1});
  receive(msg::GS2U_helpSuccess{});
  enter(city);
  seconds(5);
  EXPECT_EQ(JobRunner::job(), 14);
}

TEST_F(Day, HelpIsGivenUpAfterFiveDeathsUnlessNoneWasPaidFor) {
  table("GuildHelpPres", "ID PresLimit\n5 100\n");
  table("Demon", "ID Entry MapType TimePrize\n9 [[1,60]] [1] [3]\n");
  begin(25);
  AssistantManager::generalSetting(AssistantManager::jobLimit).set(true);
  const auto tell = [this] {
    receive(msg::GS2U_getHelpRequstRet{
        .m_list = {{.m_help_id = 3, .m_map_data_id = 9, .m_player_info = {.m_playerID = 8}}}});
  };
  seconds(1);
  tell();
  seconds(2);
  tell();
  seconds(3);
  receive(msg::GS2U_respondHelpRet{});
  receive(msg::GS2U_helpState{1});
  enter(9);
  seconds(2);
  // The number sent along with 7 decides, not how often the player died: five times 0 and then 1
  // to 4 keep them there, and only the tenth death, with 5, makes the job leave. The first look
  // drops what the message itself set off, so only the two seconds after it count.
  const auto dies = [this](int64_t paid) -> std::string_view {
    receive(msg::GS2U_VariantDataSet{.m_variant_type = 2, .m_info_list = {{7, paid}}});
    asked();
    seconds(2);
    return asked().find("U2GS_RequestEnterMap") != std::string::npos ? "leaves" : "stays";
  };
  for (int deaths = 0; deaths < 5; ++deaths) EXPECT_EQ(dies(0), "stays");
  for (int64_t paid = 1; paid < 5; ++paid) EXPECT_EQ(dies(paid), "stays");
  EXPECT_EQ(dies(5), "leaves");
}

TEST_F(Day, CallsForHelpAreAnsweredOnce) {
  table("GuildHelpPres", "ID PresLimit\n5 100\n");
  table("Demon", "ID Entry MapType TimePrize\n9 [[1,60]] [1] [3]\n");
  begin(25);
  // Call 3 comes from player 1, the player themselves, and call 4 from player 8 at 300, 50. Only
  // the second may be answered, and after entering the player has to stand at that place.
  auto tell = [this] {
    receive(msg::GS2U_getHelpRequstRet{
        .m_list = {
            {.m_help_id = 3, .m_map_data_id = 9, .m_player_info = {.m_playerID = 1}},
            {.m_help_id = 4,
             .m_map_data_id = 9,
             .m_x = 300,
             .m_y = 50,
             .m_player_info = {.m_playerID = 8}}}});
  };
  seconds(1);
  sent<msg::U2GS_getHelpRequst>();
  tell();
  seconds(2);
  sent<msg::U2GS_getHelpRequst>();
  tell();
  seconds(3);
  EXPECT_EQ(sent<msg::U2GS_respondHelp>().m_help_id, 4) << "the other one is the player's own";
  receive(msg::GS2U_respondHelpRet{});
  receive(msg::GS2U_helpState{1});
  enter(9);
  seconds(3);
  EXPECT_EQ(JobRunner::job(), 25);
  EXPECT_EQ(LocalPlayer::place(), (LocalPlayer::Place{300, 50}));
  askedOfScene();
  receive(msg::GS2U_VariantDataSet{.m_variant_type = 2, .m_info_list = {{7, 1}}});
  EXPECT_EQ(askedOfScene(), "") << "up again, they go for no boss where the call names none";
  receive(msg::GS2U_helpSuccess{});
  seconds(2);
  EXPECT_NE(asked().find("U2GS_RequestEnterMap"), std::string::npos);
  enter(city);
  seconds(3);
  // Call 4 is in the list again, but as it was answered before, the job has to pass it over.
  tell();
  seconds(4);
  EXPECT_EQ(asked().find("respondHelp"), std::string::npos);
}

}  // namespace
