/*
 * Checks the dates that the ladder derives from the start of a season and the hours in the tables.
 * A season starts on the first Monday of a month, its regular stage ends on the last Thursday, and
 * the knockout takes the Friday and Saturday after it. The tests send a season or move the clock,
 * then compare the results with local dates made by when().
 */
#include "shared/activities/Schedule.h"
#include "tests/features/ladder/OnLadder.h"

namespace {

using namespace LadderManager;

double when(int64_t month, int64_t day, int64_t hour = 0, int64_t minute = 0, int64_t year = 2026) {
  return timer::timeOf({.year = year, .month = month, .day = day, .hour = hour, .min = minute});
}

TEST_F(OnLadder, KnowsItsSeasonByHeart) {
  EXPECT_EQ(calendar().start, 0) << "the server hasn't told";
  EXPECT_EQ(month(), 0);
  receive(season());
  const Calendar season = calendar();
  EXPECT_EQ(month(), 3);
  EXPECT_EQ(season.regularEnd, when(3, 26, 23, 30));
  EXPECT_EQ(season.rounds[0], when(3, 27, 20));
  EXPECT_EQ(season.rounds[2], when(3, 27, 21));
  EXPECT_EQ(season.rounds[3], when(3, 28, 20, 1));
  EXPECT_EQ(season.rounds[5], when(3, 28, 21, 1));
  EXPECT_EQ(season.betsOpen, when(3, 27, 12));
  // April 2026 begins on a Wednesday, so its first Monday is the sixth.
  EXPECT_EQ(season.nextStart, when(4, 6));
  EXPECT_EQ(season.nextRegularEnd, when(4, 30)) << "the last day of April is a Thursday";
}

TEST_F(OnLadder, GoesOnInTheNextYear) {
  auto december = season();
  december.m_start_time = int64_t(when(12, 7));
  receive(december);
  EXPECT_EQ(month(), 12);
  EXPECT_EQ(calendar().nextStart, when(1, 4, 0, 0, 2027));
  EXPECT_EQ(calendar().nextRegularEnd, when(1, 28, 0, 0, 2027));
}

TEST_F(OnLadder, KeepsItsHoursWhenTheClocksChange) {
  headless::clock::setZone("CET-1CEST,M3.5.0,M10.5.0/3");
  auto october = season();
  // The clocks go back on 25 October, between the season's start and its knockout. Adding days of
  // 86400 seconds to the start would give 19:00 instead of 20:00.
  october.m_start_time = int64_t(when(10, 5));
  receive(october);
  EXPECT_EQ(timer::localDate(calendar().rounds[0]), (timer::Date{2026, 10, 30, 20}));
}

// May ends on a Sunday, December on a Thursday, September on a Wednesday: before the day on which the regular
// stage ends, so that the week before counts.
TEST_F(OnLadder, KnowsTheLastWeekOfEachMonth) {
  struct Border {
    double first, last;
  };
  for (auto [first, last] :
       {Border{when(5, 25), when(5, 31)},
        {when(12, 28), when(1, 3, 0, 0, 2027)},
        {when(9, 21), when(9, 30)}}) {
    SCOPED_TRACE(timer::localDate(first).month);
    // Both borders are tried to the second: the last second before the first day, its midnight,
    // the last second of the last day and the midnight after it.
    for (auto [time, isLast] :
         {std::pair(first - 1, false), {first, true}, {last + day - 1, true}, {last + day, false}}) {
      at(time);
      EXPECT_EQ(isLastWeek(), isLast) << timer::localDate(time).day;
    }
  }
}

TEST_F(OnLadder, TellsOthersWhenTheBestFight) {
  // Days count from Monday as 1, so Thursday has no knockout hours, while Friday and Saturday take
  // theirs from the rows of their own day.
  EXPECT_FALSE(knockoutHours(4));
  EXPECT_EQ(knockoutHours(5)->start, 72000);
  EXPECT_EQ(knockoutHours(5)->end, 79200);
  EXPECT_EQ(knockoutHours(6)->start, 72060);
  EXPECT_EQ(knockoutHours(6)->end, 79300);
}

TEST_F(OnLadder, IsClosedBetweenTheSeasons) {
  // The coming season starts on Thursday the fifth, which is weekday 4 and two days after the
  // clock's date.
  auto coming = season(0);
  coming.m_start_time = int64_t(when(3, 5));
  receive(coming);
  EXPECT_FALSE(CommonUI::todayIsOpen(405));
  EXPECT_EQ(CommonUI::nextDayOf(405), (CommonUI::NextDay{4, 2}));
  receive(season(1));
  EXPECT_TRUE(CommonUI::todayIsOpen(405));
  EXPECT_EQ(CommonUI::scheduleText(405, true), "With the next season");
  receive(msg::GS2U_WorldServerForeShowInfo{.m_state = 1});
  EXPECT_EQ(CommonUI::scheduleText(405, true), "");
  EXPECT_FALSE(isUnlocked());
}

}  // namespace
