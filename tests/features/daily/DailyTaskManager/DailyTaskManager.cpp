/*
 * Checks the rules behind the daily activities without opening their screens: the state and order
 * of activities, claims and their answers, hints, jumps, opening hours, the calendar and the
 * reward tiers. Tables give the rules, messages from the server give progress, level, functions
 * and switches, and the manager is then asked for its results. The time is part of the input, so
 * tests set the clock with `at` or move it with `tick`. Tables are filled before `begins` unlocks
 * the functions.
 */
#include "features/daily/DailyTaskManager/DailyTaskManager.h"

#include "core/timer.h"
#include "schema/GameMessageManager.h"
#include "schema/PlayerInfo.h"
#include "schema/Schedule.h"
#include "schema/ServerSwitchManager.h"
#include "schema/ServerValueManager.h"
#include "schema/WorldServer.h"
#include "shared/activities/TimedActivity.h"
#include "shared/guides/StrengthenManager.h"
#include "shared/start/SessionManager.h"
#include "shared/ways/JumpTarget.h"
#include "tests/Game.h"

using namespace DailyTaskManager;

namespace {

constexpr int64_t day = 24 * 3600, monday = 1704067200;  // 2024-01-01

// DailyActivityNew starts with no rows, so that a test sees only the activities it adds itself.
// Level 60 is one short of the 61 in Rccz_lv.
struct Daily : Game {
  Daily() {
    table("globalSetup", "ID Param\nRccz_vip 3\nRccz_lv 61\n");
    table("DailyActivityNew", "ID\n");
    SessionManager::beginSession();
    receive(msg::PlayerBaseInfo{.m_level = 60});
    timer::setServerTimes([] { return timer::ServerTimes{monday - 49 * day}; });  // 50 days old on `monday`
    at(1, 10);
  }

  // Weekday 1 is the Monday, and the hour may have a fraction: `at(1, 20.5)` is Monday, 20:30.
  static void at(int64_t weekday, double hour) {
    timer::set_cur_ser_time(double(monday + (weekday - 1) * day) + hour * 3600);
  }
  // Function 499 is left out on purpose: rows that name it are the locked ones.
  void begins() { opens({31, 501, 502, 503}); }  // each test calls it after its tables
  // Sends one complete list, so a test repeats the switches that are to stay on.
  void switches(std::initializer_list<int64_t> ids) {
    msg::GS2U_ActivityOpenList all;
    for (int64_t id : ids) all.m_activity_list.push_back({id});
    receive(all);
  }
};

// Lists as text, so that a failing test shows them.
std::string ids(const List<int64_t>& list) {
  std::string all;
  for (int64_t id : list) all += str(id, ' ');
  return all;
}

TEST_F(Daily, WhatBecomesOfAnActivity) {
  // Row 36 equals row 13 but for its ID, and yet it can still be played when 13 is done. Row 14
  // has a dungeon with attempts, 15 a locked function, and 16 and 17 open at 20:00 while the clock
  // shows 10:00.
  table(
      "DailyActivityNew",
      "ID RedPoint ActiveMAX VIPActiveVal Openaction TimeType DungeonBaseId\n"
      "11 1 3 0 0 0 0\n10 0 3 0 0 0 0\n12 1 0 0 0 0 0\n13 1 2 4 0 0 0\n36 1 2 4 0 0 0\n14 1 2 0 0 0 700\n"
      "15 1 1 0 499 0 0\n16 1 2 0 501 1 0\n17 1 2 0 502 1 0\n");
  table(
      "FunctionFore",
      "ID Oder TimeStart TimeEnd Week FirstTime\n501 1 72000 75600 [1] 0\n502 1 72000 75600 [1] 1\n");
  table("DungeonBaseNew", "ID Consume\n700 [[0,1,5,1],[0,3,8,1]]\n");
  // The way to the number of purchases: dungeon 700 uses 8, row 8 names 21 in MaxBuyTimeID, and
  // row 21 of vipFun allows 2 at VIP1. With one bought there is one left to buy, with two there is
  // none.
  table("SuitTime", "ID RecTimeID MaxBuyTimeID\n8 20 21\n");
  table("vipFun", "ID VIP0 VIP1\n21 0 2\n");
  table("vipLevelNew", "ID NeedExp\n0 0\n1 10\n");
  begins();
  struct Case {
    const char* what;
    int64_t id, progress;
    bool taken;
    List<int64_t> counts;  // attempts left and bought; empty: the server counts none
    ActivityState state;
    bool red;
  };
  const Case cases[] = {
      {"can be done", 11, 2, false, {}, Goto, true},
      {"without a dot", 10, 2, false, {}, Goto, false},
      {"done", 10, 3, false, {}, RewardWaits, true},
      {"taken", 11, 3, true, {}, DoneForToday, false},
      {"unlimited", 12, 50, false, {}, Goto, false},
      {"done without the VIP level", 13, 2, false, {}, DoneForToday, false},
      {"and can still be played", 36, 2, false, {}, Continue, false},
      {"more attempts", 14, 2, true, {1, 1}, Goto, true},
      {"to buy", 14, 2, true, {0, 1}, Purchase, false},
      {"bought out", 14, 2, true, {0, 2}, DoneForToday, false},
      {"locked", 15, 1, false, {}, NotOpenYet, false},
      {"before its time", 16, 1, false, {}, NotTimeYet, false},
      {"done before", 16, 2, false, {}, RewardWaits, true},
      {"taken before", 16, 2, true, {}, DoneForToday, false},
      {"taken, and open all of its first day", 17, 2, true, {}, NotTimeYet, false},
      {"unknown", 99, 1, false, {}, NotListed, false},
  };
  for (const auto& [what, id, progress, taken, counts, state, red] : cases) {
    receive(msg::GS2U_DailyTaskSync{{{id, progress}}, taken ? List<int64_t>{id} : List<int64_t>{}});
    // This is sent even without counts, or else those of the case before would still hold.
    msg::GS2U_ActionInfoAllSync all;
    if (!counts.empty()) all.m_info_list = {{id, counts[0], counts[1]}};
    receive(all);
    const Activity found = activity(id);
    EXPECT_EQ(found.state, state) << what;
    EXPECT_EQ(found.red, red) << what;
  }
}

TEST_F(Daily, ActivitiesKeepTheirPlacesUntilTheyAreSorted) {
  // Rows 5 to 7 are hidden at first: 5 waits for a switch, 6 for level 61, and 7 ends at level 60.
  // Row 4 is locked but still shown, at the end.
  table(
      "DailyActivityNew",
      "ID Type Turn ActiveMAX Openaction SwitchId ViewLevel OverLevel Recommend RedPoint\n"
      "1 2 9 1 0 0 0 0 0 0\n2 2 8 1 0 0 0 0 0 0\n3 2 7 1 0 0 0 0 0 1\n4 2 6 2 499 0 0 0 0 0\n"
      "5 2 5 1 0 170 0 0 0 0\n6 2 4 1 0 0 61 0 0 0\n7 2 3 1 0 0 0 60 0 0\n8 3 2 1 0 0 0 0 0 0\n");
  receive(msg::GS2U_DailyTaskSync{{{1, 1}}});
  EXPECT_EQ(ids(shownActivities(2)), "") << "the function is locked";
  begins();
  sortActivities();
  EXPECT_EQ(ids(shownActivities(2)), "1 3 2 4 ") << "done, with a dot, by turn, locked";
  EXPECT_EQ(ids(shownActivities(3)), "8 ");
  // Now 2 is done and 1 is taken, but the old order holds until `sortActivities` is called again.
  receive(msg::GS2U_DailyTaskUpdate{{{2, 1}}, {1}});
  EXPECT_EQ(ids(shownActivities(2)), "1 3 2 4 ");
  sortActivities();
  EXPECT_EQ(ids(shownActivities(2)), "2 3 1 4 ");
  switches({90});
  // Activities that come in later take their proper place without that call: 5 goes before 1,
  // which is taken, and at level 61 6 goes before 5, as its turn is 4 and not 5.
  EXPECT_EQ(ids(shownActivities(2)), "2 3 5 1 4 ");
  receive(msg::PlayerBasePropertyChanged{.m_index = 6, .m_value = 61});
  EXPECT_EQ(ids(shownActivities(2)), "2 3 6 5 1 4 ");
}

TEST_F(Daily, OfTwoActivitiesOfAFunctionTheOneThatShowsCounts) {
  // At level 60 the rows past their OverLevel are out: 1, 4 and 6. Row 5 is given for 503 although
  // its ViewLevel of 90 is far off, but for 501 row 2, which shows already, goes before 3.
  table(
      "DailyActivityNew",
      "ID Openaction ViewLevel OverLevel\n1 501 0 50\n2 501 0 0\n3 501 70 0\n4 502 0 50\n5 503 90 0\n6 503 0 "
      "60\n");
  EXPECT_EQ(activityOfFunction(501), 2);
  EXPECT_EQ(activityOfFunction(502), 0);
  EXPECT_EQ(activityOfFunction(503), 5);
  EXPECT_EQ(activityOfFunction(0), 0);
}

TEST_F(Daily, ClaimsTellEverybodyWhoAsked) {
  std::string heard;
  auto hears = [&](const auto& reply) { heard += str(reply.m_err_code, ' '); };
  claimAllTasks(hears);
  EXPECT_EQ(sent<msg::U2GS_DailyTaskComplete>().m_task_id, 0);
  // A claim for everything has the ID 0, and so has its answer; one with ID 7 must not use up the
  // listener. The answer with 5 does, so 6 is heard by nobody.
  receive(msg::GS2U_DailyTaskCompleteRet{.m_task_id = 7});
  EXPECT_EQ(heard, "") << "that was another claim";
  receive(msg::GS2U_DailyTaskCompleteRet{.m_err_code = 5});
  receive(msg::GS2U_DailyTaskCompleteRet{.m_err_code = 6});
  claimAllTiers(hears);
  receive(msg::GS2U_ActivityTaskCompleteRet{.m_err_code = 7});
  EXPECT_EQ(heard, "5 7 ");
  claimAllTasks(hears);
  // A general error refuses the claim that is waiting and drops its listener without calling it.
  receive(msg::GS2U_GenErrorNotify{8});
  claimAllTiers(hears);
  receive(msg::GS2U_GenErrorNotify{8});
  // Reading the texts empties them, so that the check below sees only what the next two answers
  // bring.
  floatTexts();
  receive(msg::GS2U_DailyTaskCompleteRet{.m_err_code = 9});
  receive(msg::GS2U_ActivityTaskCompleteRet{.m_err_code = 9});
  EXPECT_EQ(heard, "5 7 ") << "both claims were refused: these answers are to the player's own ones";
  EXPECT_EQ(floatTexts(), "");

  forgetSent();
  // Each reward is claimed twice with no answer in between, and only the first claim of each kind
  // goes out.
  for (int64_t reward : {4, 4}) claim(reward), claimTier(reward, 0);
  EXPECT_EQ(sent<msg::U2GS_DailyTaskComplete>().m_task_id, 4);
  EXPECT_EQ(sent<msg::U2GS_ActivityTaskComplete>().m_task_id, 4);
  EXPECT_TRUE(sentNothing()) << "it was pressed twice";
}

TEST_F(Daily, HintsLeadToWhatWaits) {
  table("FastStronger", "ID Jump String\n29 0 Chores\n37 0 Points\n");
  table("DailyActivityNew", "ID Type ActiveMAX AwardEXP\n1 2 1 []\n2 3 1 [[1,500]]\n");
  table("DailyRewardNew", "ID ActiveVal Award\n1 30 [[0,0,0,1,5,1,0]]\n2 0 []\n");
  text("Chores", "Chores");
  text("Points", "Points");
  begins();
  auto hints = [] {
    // The hints are only worked out by this check, so it has to run before they are read.
    StrengthenManager::checkGroup(10);
    std::string all;
    for (const auto& hint : StrengthenManager::hints()) all += hint.text + " ";
    return all;
  };
  receive(msg::GS2U_DailyTaskSync{{{1, 1}}});
  EXPECT_EQ(hints(), "") << "that gives no experience";
  // Activity 2 gives experience, so its waiting reward counts as a hint; activity 1 gave none.
  // Following the hint selects type 3, that of activity 2.
  receive(msg::GS2U_DailyTaskSync{{{2, 1}}});
  receive(msg::GS2U_ActivityTaskSync{{1, 2}, {}, 30});
  EXPECT_EQ(hints(), "Chores Points ");
  StrengthenManager::hints()[0].go();
  EXPECT_EQ(DailyTaskManager::shownType(), 3);
}

int64_t went = 0;
// Each target notes its own number in `went`, so a test can tell which of the maps was chosen.
const JumpTarget ways[]{
    {{9103}, [](const JumpRequest&) { went = 103; }},
    {{9107}, [](const JumpRequest&) { went = 107; }},
    {{9271}, [](const JumpRequest&) { went = 271; }},
    {{9272}, [](const JumpRequest&) { went = 272; }}};

TEST_F(Daily, StrongPlayersAreLedToTheMapsOfTheWorldServer) {
  table("Jump", "ID OpenAction\n103 9103\n107 9107\n271 9271\n272 9272\n");
  // Only row 4 lets a player of level 60 in on the other server. Rows 2 and 2109001 ask for less
  // but don't count, which shows at level 59, where the jump leads to 103 again.
  table(
      "Demon",
      "ID Entry MapType\n1 [[1,40]] [1]\n2 [[2,10]] [2]\n3 [[1,70]] [2]\n4 [[1,60]] [2]\n"
      "2109001 [[1,5]] [2]\n");  // a map at the border, which doesn't count
  table("PantheonIsland", "ID Entry MapType\n1 [[1,40]] [1]\n2 [[1,61]] [2]\n");
  opens({9103, 9107, 9271, 9272});
  auto leads = [](int64_t jump) {
    goToActivity({.ID = 1, .JumpId = jump});
    return went;
  };
  // Four things must come together for the jump to change: state 3, the function, the switch and
  // the level. The steps below add them one by one and then take away the state and the level.
  receive(msg::GS2U_WorldServerForeShowInfo{.m_state = 3});
  EXPECT_EQ(leads(103), 103) << "its function is locked";
  opens({266});
  switches({208});
  EXPECT_EQ(leads(103), 271);
  EXPECT_EQ(leads(107), 107);
  opens({274});
  switches({208, 218});
  EXPECT_EQ(leads(107), 107) << "a level too low";
  receive(msg::PlayerBasePropertyChanged{.m_index = 6, .m_value = 61});
  EXPECT_EQ(leads(107), 272);
  receive(msg::GS2U_WorldServerForeShowInfo{.m_state = 2});
  EXPECT_EQ(leads(103), 103);
  receive(msg::PlayerBasePropertyChanged{.m_index = 6, .m_value = 59});
  receive(msg::GS2U_WorldServerForeShowInfo{.m_state = 3});
  EXPECT_EQ(leads(103), 103);
}

// ---- hours and days ----

TEST_F(Daily, FunctionsAreOpenAllOfTheirFirstDay) {
  table(
      "FunctionFore",
      "ID Oder TimeStart TimeEnd Week FirstTime\n501 1 72000 75600 [1] 1\n502 1 72000 75600 [1] 0\n");
  // The plus signs turn the answers into digits: hours of 501, hours of 502, first day of 501.
  // Only 501 has FirstTime.
  auto open = [] { return str(+isInOpenHours(501), +isInOpenHours(502), +isOpenOnFirstDay(501)); };
  EXPECT_EQ(open(), "000");
  at(1, 20.5);
  EXPECT_EQ(open(), "110");
  at(1, 0.5);
  // Both opened at 00:01. At 00:30 only 501 is open, outside its hours. The first day ends at
  // midnight and not after 24 hours, so on Tuesday at 00:00 it is over.
  receive(msg::GS2U_sendFuncOpenTime{{{501, monday + 60}, {502, monday + 60}}});
  EXPECT_EQ(open(), "101");
  at(2, 0);
  EXPECT_EQ(open(), "000") << "less than a day later";
  // Both functions are set free, but only the one with FirstTime gains from it, and it doesn't
  // count as its first day.
  receive(msg::GS2U_FuncFreeSync{{501, 502}});
  EXPECT_EQ(open(), "100");
  receive(msg::GS2U_FuncFreeSync{});
  EXPECT_EQ(open(), "000");
  EXPECT_TRUE(isInOpenHours(503) && isOpenOnFirstDay(503)) << "without a schedule";
}

// Days of the guilds' war for the dragon cities.
struct InWar : Daily {
  InWar() {
    timer::setServerTimes([] { return timer::ServerTimes{monday - 49 * day, monday - 39 * day}; });
    receive(msg::GS2U_WorldServerForeShowInfo{.m_state = 6});
    switches({227});
  }
};

TEST_F(InWar, WeeklyActivitiesGiveWay) {
  table(
      "FunctionFore",
      "ID Oder TimeStart TimeEnd WeekUnite\n283 1 72000 75600 [2,6]\n101 1 72000 75600 [2,4]\n");
  opens({283});
  // Counted from Monday, Tuesday falls to the war, so the next day is Thursday, weekday 4, in 3
  // days.
  EXPECT_EQ(CommonUI::nextDayOf(101), (CommonUI::NextDay{4, 3})) << "the war is on Tuesday";
  // The war lasts from 72000 to 75600. One shared second is enough to give way, but touching is
  // not: an end at 72000 or a start at 75600 is fine. The war itself and 405 go on in spite of it.
  const std::tuple<int64_t, int64_t, int64_t, int64_t, bool> cases[] = {
      {95, 2, 70000, 72001, false}, {95, 2, 70000, 72000, true},   {95, 3, 70000, 72001, true},
      {95, 6, 75599, 80000, false}, {95, 6, 75600, 80000, true},   {95, 6, 73000, 74000, false},
      {95, 6, 70000, 80000, false}, {189, 6, 70000, 80000, false}, {283, 6, 70000, 80000, true},
      {405, 6, 70000, 80000, true}};
  for (auto [activity, weekday, start, end, runs] : cases)
    EXPECT_EQ(givesWayToNone(activity, weekday, start, end), runs)
        << activity << " on " << weekday << " from " << start;
}

std::string written(int64_t weekday) {
  std::string all;
  // The mark picks a sign from the string and must be 0, 1 or 2: nothing, next or running.
  for (const auto& entry : calendar(weekday)) all += str(entry.row->ID, " .*"[entry.mark]);
  return all;
}

TEST_F(InWar, TheCalendarTellsTheWeek) {
  // Monday is day 50 of the server. Row 504 has the fixed day 52, so it starts on Wednesday and
  // keeps its weekdays from then on, which leaves Thursday. Row 505 has to wait for day 60, and
  // 506 and the war itself are not to be shown.
  table(
      "FunctionFore",
      "ID Oder FunctionID TimeStart TimeEnd Show OpenDay WeekUnite\n"
      "501 1 0 36000 39600 [0,1] [] [1,3]\n502 1 0 43200 46800 [0,1] [] [1]\n503 1 0 50400 54000 [0,1] [] "
      "[1]\n"
      "504 1 0 36000 39000 [0,1] [52] [1,2,3,4]\n505 1 0 36000 39600 [0,1] [60] [1,2]\n"
      "506 1 0 36000 39600 [0,0] [] [1]\n507 1 170 36000 39600 [0,1] [] [2]\n95 1 0 72000 75600 [0,1] [] "
      "[2,3]\n"
      "283 1 0 72000 75600 [0,0] [] [2,6]\n");
  opens({283});
  // An entry no longer runs at the second it ends: at 15:00 row 503 has lost its mark. Between two
  // entries only the next one is marked.
  const std::pair<double, const char*> cases[] = {
      {9, "501.502 503 "},
      {10, "501*502.503 "},
      {11.5, "501 502.503 "},
      {12.5, "501 502*503."},
      {15, "501 502 503 "}};
  for (auto [hour, marks] : cases) {
    at(1, hour);
    EXPECT_EQ(written(1), marks) << "at " << hour;
  }
  EXPECT_EQ(written(2), "") << "the war is then, and the switch is off";
  switches({90, 227});
  // Row 507 depends on function 170, which the switch 90 turns on. Row 95 still gives way to the
  // war on Tuesday, but not on Wednesday.
  EXPECT_EQ(written(2), "507 ");
  EXPECT_EQ(written(3), "504 501 95 ") << "its fixed day of the server";
  EXPECT_EQ(written(4), "504 ") << "and its weekdays after that";
}

TEST_F(Daily, ScreensAreDrawnAnewAsSomethingBegins) {
  table("FunctionFore", "ID Oder TimeStart TimeEnd\n501 1 36060 36120\n502 1 36060 36180\n");
  int64_t drawn = 0;
  auto hears = eventHub::subscribe(activitiesChanged, [&](const Value&) { ++drawn; });
  receive(msg::GS2U_ServerTime{.m_serverDay = 50});
  // Seconds to pass and drawings so far, from 10:00:00 on. Both functions begin at 10:01, which
  // makes one drawing; the ends at 10:02 and 10:03 make one each, and ten quiet minutes add none.
  const std::pair<double, int64_t> cases[] = {{59, 0}, {1, 1}, {59, 1}, {1, 2}, {60, 3}, {600, 3}};
  // The news of the server's day may itself cause a drawing, so the count starts after it.
  drawn = 0;
  for (auto [seconds, times] : cases) {
    tick(seconds);
    EXPECT_EQ(drawn, times);
  }
}

// ---- points ----

std::string written(const List<Tier>& tiers) {
  std::string all;
  for (const Tier& tier : tiers)
    all += str(tier.id, ':', tier.points, tier.taken[0] ? "n" : "", tier.taken[1] ? "r" : "", ' ');
  return all;
}

TEST_F(Daily, TiersStandByTheirPoints) {
  table("DailyRewardNew", "ID ActiveVal\n1 30\n2 60\n3 90\n5 0\n");
  EXPECT_EQ(written(tiers()), "");
  // The IDs come in any order, and 8 is dropped because the table doesn't have it. Tier 5 has no
  // points of its own: it stands last, at 140, and its normal half counts as taken from the start.
  receive(msg::GS2U_ActivityTaskSync{{1, 2, 5, 3, 8}, {{2, true, false}}, 70});
  EXPECT_EQ(written(tiers()), "1:30 2:60n 3:90 5:140n ");
  EXPECT_EQ(points(), 70);
  receive(msg::GS2U_ActivityTaskUpdate{{1, false, true}, 95});
  // An update without a tier changes only the points.
  receive(msg::GS2U_ActivityTaskUpdate{{}, 96});
  EXPECT_EQ(written(tiers()), "1:30r 2:60n 3:90 5:140n ");
  EXPECT_EQ(points(), 96);
  receive(msg::GS2U_ActivityTaskSync{{}, {}, 0});
  EXPECT_EQ(written(tiers()), "1:30 2:60 3:90 5:140n ") << "the tiers stay";
  // A list that is not empty replaces the tiers. With only tier 1 before it, tier 5 stays at 0
  // points but still comes last.
  receive(msg::GS2U_ActivityTaskSync{{5, 1}});
  EXPECT_EQ(written(tiers()), "1:30 5:0n ");
}

TEST_F(Daily, RewardsForARechargeShowADotWhileTheyAreNew) {
  table(
      "DailyRewardNew",
      "ID ActiveVal Award MoneyAward\n1 30 [[0,0,0,1,5,1,0]] [[0,0,0,1,6,1,0]]\n2 0 [] []\n");
  begins();
  receive(msg::GS2U_ActivityTaskSync{{1, 2}, {}, 29});
  EXPECT_FALSE(isRed());
  receive(msg::GS2U_ActivityTaskUpdate{{}, 30});
  EXPECT_TRUE(isRed() && hasTierReward());
  receive(msg::GS2U_ActivityTaskUpdate{{1, true, false}, 30});
  EXPECT_FALSE(isRed() || hasTierReward()) << "the level is too low for the other";
  // Only what can be seen at the time is marked as seen. At level 60 the half for a recharge is
  // hidden, so it still gets its dot at level 61.
  markTiersSeen();
  receive(msg::PlayerBasePropertyChanged{.m_index = 6, .m_value = 61});
  EXPECT_TRUE(isRed()) << "it couldn't be seen yet";
  markTiersSeen();
  EXPECT_FALSE(isRed());
  // A full list from the server makes the reward new again, although the same tier was marked as
  // seen just before.
  receive(msg::GS2U_ActivityTaskSync{{1, 2}, {{1, true, false}}, 30});
  EXPECT_TRUE(isRed());
}

TEST_F(Daily, SomeDotsLastUntilTheDaysFirstLook) {
  table("DailyActivityNew", "ID Type ActiveMAX RedPoint\n7 2 0 0\n37 3 4 1\n");
  begins();
  // No progress has come from the server, so these dots stand for the first look alone. They are
  // kept for each activity: marking 7 leaves the dot of 37.
  EXPECT_TRUE(isTypeRed(2) && isTypeRed(3));
  markSeen(*activity(7).row);
  EXPECT_FALSE(isTypeRed(2));
  EXPECT_TRUE(isTypeRed(3));
  markSeen(*activity(37).row);
  EXPECT_FALSE(isRed());
}

TEST_F(Daily, ClaimedTiersTellWhenTheirRewardWasSeen) {
  text("AutoExport5", "no");
  int64_t heard = 0;
  auto hears = eventHub::subscribe(tierClaimed, [&](const Value&) { ++heard; });
  claimTier(3, 1);
  EXPECT_EQ(sent<msg::U2GS_ActivityTaskComplete>().m_type, 1);
  receive(msg::GS2U_ActivityTaskCompleteRet{.m_task_id = 3});
  EXPECT_EQ(heard, 1) << "nothing to see";
  // With coins to show, the event waits until the reward has been on the screen, which is over
  // within the 20 seconds. An error brings a text and no event.
  receive(msg::GS2U_ActivityTaskCompleteRet{.m_task_id = 3, .m_coins = {{1, 50}}});
  EXPECT_EQ(heard, 1);
  tick(20);
  EXPECT_EQ(heard, 2);
  receive(msg::GS2U_ActivityTaskCompleteRet{.m_err_code = 5, .m_task_id = 3});
  EXPECT_EQ(heard, 2);
  EXPECT_NE(floatTexts(), "");
}

}  // namespace
