/*
 * Tests on which days and at which hours activities are open, how long it is until they open, and
 * how this is told to the player. Each test writes rows of FunctionFore, sets the date with at()
 * and asks the schedule. Days can be given as days since the server's opening, as weekdays from 1
 * for Monday to 7 for Sunday, or by a TimedActivity, which may overrule the table. Days since a
 * merge hold some activities back, and the world level picks the tier of rewards.
 */
#include "shared/activities/Schedule.h"
#include "core/timer.h"
#include "schema/PlayerInfo.h"
#include "schema/ServerValueManager.h"
#include "shared/activities/TimedActivity.h"
#include "shared/start/SessionManager.h"
#include "tests/Game.h"

using namespace CommonUI;

namespace {

constexpr int64_t hour = 3600, day = 24 * hour;
constexpr int64_t monday = 1704067200;  // 2024-01-01

struct Schedule : Game {
  Schedule() {
    SessionManager::beginSession();
    table("globalSetup", "ID Param\nGuildManor_Openday 20\nThereFightOpenday 30");
  }

  // serverDay counts from the server's opening, mergedDay from the day on which
  // servers merged; 0: they never did.
  static void at(int64_t serverDay, int64_t weekday, double time, int64_t mergedDay = 0) {
    int64_t today = monday + (weekday - 1) * day;
    times = {today - (serverDay - 1) * day, mergedDay ? today - (mergedDay - 1) * day : 0};
    timer::setServerTimes([] { return times; });
    timer::set_cur_ser_time(double(today) + time * hour);
  }
  // Static, because the function given to setServerTimes captures nothing and reads it whenever it
  // is called.
  static inline timer::ServerTimes times;
};

TEST_F(Schedule, FixedDaysComeBeforeTheWeekdays) {
  table("FunctionFore", "ID Oder TimeStart TimeEnd OpenDay Week\n500 1 36000 39600 [1,3] [2,4,6]");
  struct Case {
    int64_t serverDay, weekday;
    bool open;
    NextDay next;
  };
  // next holds the weekday and the days until then, today left out. On server day 1, a Friday, the
  // next fixed day is day 3, a Sunday: {7, 2}. Day 2 is a Tuesday but closed, since weekdays count
  // only when the last fixed day is over.
  const Case cases[] = {
      {1, 5, true, {7, 2}}, {2, 2, false, {3, 1}}, {3, 3, true, {4, 1}},
      {4, 4, true, {6, 2}}, {5, 5, false, {6, 1}}, {9, 6, true, {2, 3}},
  };
  for (const auto& [serverDay, weekday, open, next] : cases) {
    at(serverDay, weekday, 12);
    receive(msg::GS2U_ServerTime{.m_serverDay = serverDay});
    EXPECT_EQ(todayIsOpen(500), open) << serverDay;
    EXPECT_EQ(nextDayOf(500), next) << serverDay;
  }
  EXPECT_TRUE(todayIsOpen(501)) << "without windows it is always open";
  EXPECT_FALSE(nextDayOf(501));
}

TEST_F(Schedule, TheCountdownLeadsFromWindowToWindow) {
  table(
      "FunctionFore",
      "ID Oder TimeStart TimeEnd OpenDay Week\n"
      "500 1 36000 39600 [] [1,3]\n500 2 72000 75600 [] [1,3]\n"
      "600 1 36000 39600 [1,2] []\n700 1 36000 39600 [] []");
  // 0 means that a window is running. On Monday at 21:00 the second window is just over, and
  // Wednesday 10:00 is 3 + 24 + 10 = 37 hours away. 700 names no days and its window is past,
  // which gives 1; 800 has no row and gives 0.
  const std::tuple<int64_t, int64_t, double, int64_t> cases[] = {
      {500, 1, 9, hour},       {500, 1, 10.5, 0},
      {500, 1, 15, 5 * hour},  {500, 1, 21, day + 13 * hour},
      {500, 2, 12, 22 * hour}, {500, 3, 22, 4 * day + 12 * hour},
      {700, 1, 12, 1},         {800, 1, 12, 0},
  };
  for (auto [activity, weekday, time, seconds] : cases) {
    at(10, weekday, time);
    EXPECT_EQ(secondsToGo(activity), seconds) << activity << " on " << weekday << " at " << time;
  }
  at(1, 1, 12);
  receive(msg::GS2U_ServerTime{.m_serverDay = 1});
  // From noon on day 1 to 10:00 on day 2.
  EXPECT_EQ(secondsToGo(600), 22 * hour) << "over for the first fixed day";
}

TEST_F(Schedule, SomeActivitiesWaitForTheirDaysAfterAMerge) {
  table("FunctionFore", "ID Oder TimeStart TimeEnd Week\n283 1 72000 75600 [1,3]\n105 1 72000 75600 [1,3]");
  // 283 is closed on day 20, opens on day 21 although that is a Tuesday, rests on days 22 and 23
  // even on a Wednesday, and follows its weekdays on day 24. 105 has no such extra day: on day 31
  // the weekday decides.
  const std::tuple<int64_t, int64_t, int64_t, bool> cases[] = {
      {283, 20, 1, false}, {283, 21, 2, true},  {283, 22, 3, false}, {283, 23, 3, false}, {283, 24, 3, true},
      {283, 24, 4, false}, {105, 30, 1, false}, {105, 31, 1, true},  {105, 31, 2, false},
  };
  for (auto [activity, merged, weekday, open] : cases) {
    at(100, weekday, 12, merged);
    EXPECT_EQ(todayIsOpen(activity), open) << activity << " on day " << merged;
  }
}

bool knowsBetter;
// Where today or hours return nothing, the table decides.
const TimedActivity regatta{
    {.functionId = 550,
     .today = []() -> std::optional<bool> { return knowsBetter ? std::optional(true) : std::nullopt; },
     .weekdays = [](int64_t mergedDay) { return List<int64_t>{mergedDay > 50 ? 6 : 5}; },
     .hours = [](bool withEnds) -> std::optional<std::string> {
       return knowsBetter ? std::optional<std::string>(withEnds ? "noon to one" : "noon") : std::nullopt;
     }}};

TEST_F(Schedule, ActivitiesMayKnowBetter) {
  table("FunctionFore", "ID Oder TimeStart TimeEnd Week\n550 1 36000 39600 [1]\n551 1 36000 39600 [1]");
  at(100, 2, 12, 49);
  knowsBetter = false;
  EXPECT_FALSE(todayIsOpen(550));
  knowsBetter = true;
  EXPECT_TRUE(todayIsOpen(550));
  EXPECT_FALSE(todayIsOpen(551));
  // Friday is three days after this Tuesday. From Saturday the search reaches next week, where the
  // merge is 56 days old instead of 49, so weekdays answers 6 and the next day is a week away.
  EXPECT_EQ(nextDayOf(550), (NextDay{5, 3}));
  at(100, 6, 12, 49);
  EXPECT_EQ(nextDayOf(550), (NextDay{6, 7})) << "the weekdays of next week";
  EXPECT_EQ(scheduleText(550, true), "noon to one");
}

TEST_F(Schedule, TheWeekGoesRound) {
  // Sunday must come out as 7, not as the remainder 0, and days may be negative: six days before
  // Sunday it is Monday, as it is seven days before a Monday.
  const std::tuple<int64_t, int64_t, int64_t> cases[] = {
      {7, 7, 7}, {7, 14, 7}, {7, -1, 6}, {1, -7, 1}, {1, 6, 7}};
  for (auto [today, days, weekday] : cases) {
    at(1, today, 0);
    EXPECT_EQ(weekdayIn(days), weekday);
  }
}

TEST_F(Schedule, OpeningTimesAreTold) {
  // The days of the first row hold for both windows of 500. Numbers that are no weekday, as -8 and
  // 9, are left out of the text.
  table(
      "FunctionFore",
      "ID Oder TimeStart TimeEnd OpenDay Week\n500 1 36000 39600 [2,5] [2,7,-8,9]\n500 2 72000 75660 [] []\n"
      "600 1 0 86400 [] [1,2,3,4,5,6,7]");
  text("NewDailyTasks4", "day {0}");
  text("AutoExport1059", "each ");
  text("AutoExport1053", "Tue");
  text("AutoExport1273", "Sun");
  text("AutoExport657", "daily");
  text("AutoExport742", "all day");
  // Of the fixed days 2 and 5 the one still to come is told. On day 5, the last, the text turns to
  // the weekdays.
  at(3, 1, 12);
  EXPECT_EQ(scheduleText(500), "day 5 10:00, 20:00");
  at(5, 1, 12);
  EXPECT_EQ(scheduleText(500, true), "each Tue, Sun 10:00-11:00, 20:00-21:01");
  EXPECT_EQ(scheduleText(600, true), "daily all day");
  EXPECT_EQ(scheduleText(700), "");
  EXPECT_TRUE(logged("FunctionFore表无此index700_1"));
}

TEST_F(Schedule, TheCalendarWaitsForDaysAndLevels) {
  table("FunctionFore", "ID Oder TimeStart TimeEnd ShowCondition\n500 1 0 60 [3,2,40]\n600 1 0 60 []");
  receive(msg::PlayerBaseInfo{.m_level = 40});
  // The condition [3,2,40] wants server day 3 and merge day 2, and its level is met here. One day
  // less of either hides the activity, while an empty condition or a missing row shows it.
  const std::tuple<int64_t, int64_t, bool> cases[] = {{3, 2, true}, {2, 2, false}, {3, 1, false}};
  for (auto [serverDay, merged, shows] : cases) {
    at(serverDay, 1, 12, merged);
    EXPECT_EQ(showsInWeek(500), shows);
    EXPECT_TRUE(showsInWeek(600) && showsInWeek(700));
  }
}

TEST_F(Schedule, RewardsHaveTiers) {
  // Each row holds a kind, the world level from which it counts, and the tier. At level 60 kind 2
  // gets 12, while kind 1 has no row and falls back to kind 0. At level 40 the rows from 50 on
  // don't count, which leaves 10, or -1 if there is no other row.
  const List<List<int64_t>> tiers{{0, 1, 10}, {0, 50, 11}, {2, 50, 12}};
  auto world = [this](int64_t level) {
    receive(msg::GS2U_VariantDataSet{.m_variant_type = 3, .m_info_list = {{16, level}}});
  };
  world(1);
  EXPECT_EQ(rewardTier({}), 1);
  world(60);
  EXPECT_EQ(rewardTier(tiers, {}, 2), 12);
  EXPECT_EQ(rewardTier(tiers, {}, 1), 11);
  world(40);
  EXPECT_EQ(rewardTier(tiers), 10);
  EXPECT_EQ(rewardTier({{0, 50, 11}}), -1);
  EXPECT_TRUE(logged("没有奖励序号"));
}

}  // namespace
