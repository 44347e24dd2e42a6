/*
 * Checks the clock, the delayed and daily calls, the calendar, the duration texts and the slow
 * ticks of features. The fixture puts the device in UTC, starts the layer, sets the server's time
 * to noon and then empties the log and the tick counts. No test waits for real time: frames()
 * feeds frame lengths in seconds to timer::update, which moves the clock and runs what is due.
 * Calls made by notes() append their names to a shared text, so what frames() returns tells which
 * calls ran and in what order.
 */
#include "core/timer.h"

#include <gtest/gtest.h>

#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/start.h"
#include "core/timeText.h"
#include "headless/Clock.h"
#include "headless/Log.h"
#include "headless/Texts.h"
#include "shared/start/TimeManager.h"

using namespace layer;

namespace {

std::map<std::string_view, int> ticks;

}  // namespace

// These stand in for features. The first one runs up to five times a second, the others once.
namespace GuideManager {
namespace {
void noticeNewDay() { ++ticks["fifth"]; }
}  // namespace
}  // namespace GuideManager
namespace VipManager {
namespace {
// It counts before it throws, so a test can see both that it ran and that the feature after it
// still got its turn.
void secondUpdate() {
  ++ticks["second"];
  throw std::runtime_error("the VIP tick fails");
}
}  // namespace
}  // namespace VipManager
namespace TreasureHuntManager {
namespace {
void TimeUpdate() { ++ticks["hunt"]; }
}  // namespace
}  // namespace TreasureHuntManager
MODULE("tests/ticks", GuideManager, knownAs("UpdataOpenFunShow", noticeNewDay))
MODULE("tests/ticks", VipManager, secondUpdate)
MODULE("tests/ticks", TreasureHuntManager, TimeUpdate)

namespace {

constexpr double noon = 1'700'049'600;  // 2023-11-15 12:00:00 UTC, a Wednesday
constexpr int64_t hour = 3600, day = 86400;

struct Timer : testing::Test {
  Timer() {
    headless::clock::setZone("UTC0");
    init_script();
    timer::set_cur_ser_time(noon);
    headless::log::clear();
    ticks.clear();
  }
  // The zone and time set here would otherwise carry over into later tests.
  ~Timer() { headless::clock::reset(); }

  // The call keeps a view of the name and a pointer to the fixture, so both must outlive it; the
  // tests pass literals.
  Function<void()> notes(std::string_view name) {
    return [this, name] { ran += name; };
  }
  std::string frames(int count, double length) {
    ran.clear();
    while (count-- > 0) timer::update(length);
    return ran;
  }
  std::string ran;
};

TEST_F(Timer, TakesTheDevicesTimeUntilTheServerTellsItsOwn) {
  headless::clock::set(noon + 0.7);
  timer::set_cur_ser_time(0);
  timer::update(0.25);
  // The device's 0.7 must not show: the time is noon plus the one frame of 0.25.
  EXPECT_EQ(timer::time(), noon + 0.25);
  timer::set_cur_ser_time(noon + 100);
  timer::update(0.25);
  timer::set_cur_ser_time(noon + 100);  // the same time once more doesn't set the clock back
  EXPECT_EQ(timer::time(), noon + 100.25);
}

TEST_F(Timer, DelaysRunOnTheFrameAfterTheyRanOut) {
  timer::delay(1, notes("a"));
  timer::delay(0, notes("b"));
  timer::delay(0, nullptr);
  // A frame looks for due delays before it counts its own length. So "b" runs in the first frame,
  // while "a" has its full second behind it only when the third begins. The null call is passed
  // over.
  EXPECT_EQ(frames(2, 0.5), "b");
  timer::set_cur_ser_time(noon + day);  // another time of day changes no delay
  EXPECT_EQ(frames(1, 0.5), "a");
  EXPECT_EQ(frames(10, 0.5), "");
}

TEST_F(Timer, ATagWaitsOnlyOnceAndIsFreeWhenItsCallRuns) {
  timer::delay(2, notes("first"), "tag");
  timer::delay(1, notes("second"), "tag");
  EXPECT_TRUE(headless::log::holds("error:add Delay func failed, funcTag is aready Exits."));
  timer::delay(2, notes("untagged"));
  // An empty tag matches no call, so the untagged one stays.
  timer::cancelDelay("");
  timer::cancelDelay("other");
  EXPECT_EQ(frames(3, 1), "firstuntagged");

  // The tag is given up before the call runs, so the call can take it again for a new delay. Even
  // with 0 seconds, that one waits for the next frame.
  timer::delay(0, [&] { timer::delay(0, notes("again"), "tag"); }, "tag");
  EXPECT_EQ(frames(1, 1), "");
  EXPECT_EQ(frames(1, 1), "again");
}

TEST_F(Timer, CallsMayCancelEachOtherAndFail) {
  // All four are due in the same frame. The first still stops "b", and the exception of the second
  // is logged without keeping "c" from running.
  timer::delay(0, [&] { timer::cancelDelay("b"); });
  timer::delay(0, [] { throw std::runtime_error("this one fails"); });
  timer::delay(0, notes("b"), "b");
  timer::delay(0, notes("c"));
  EXPECT_EQ(frames(3, 1), "c");
  EXPECT_TRUE(headless::log::holds("this one fails"));
}

TEST_F(Timer, CallsOfTheDayRunAtTheirSecond) {
  // A second of the day that has passed is not made up for, but the current one still counts, so
  // "now" runs in the first frame.
  timer::callAt(11 * hour, notes("past"));
  timer::callAt(12 * hour, notes("now"));
  timer::callAt(12 * hour + 2, notes("soon"), "tag");
  timer::callAt(12 * hour + 1, notes("refused"), "tag");
  timer::callAt(23 * hour, notes("late"));
  EXPECT_TRUE(headless::log::holds("error:add timefunc failed, is aready Exits: tag"));
  EXPECT_TRUE(timer::hasCallAt("tag"));
  EXPECT_EQ(frames(1, 1), "now");
  EXPECT_EQ(frames(1, 1), "soon");
  EXPECT_FALSE(timer::hasCallAt("tag"));

  // It is 11:00 on the next day, so 23:00 was skipped. The call isn't run late but waits for the
  // next 23:00.
  timer::set_cur_ser_time(noon + day - hour);  // the app slept while that second of the day passed
  EXPECT_EQ(frames(1, 1), "");
  timer::set_cur_ser_time(noon + day + 11 * hour);
  EXPECT_EQ(frames(1, 1), "late");

  timer::callAt(day - 1, notes("dropped"));
  timer::forget();
  // The clock stands at 23:00:01, and 3598 seconds more bring it exactly to the second of the
  // dropped call.
  EXPECT_EQ(frames(1, hour - 2), "");
}

TEST_F(Timer, NothingWaitsForTheNextAccount) {
  timer::delay(1, notes("delay"));
  // The account changes in the middle of a frame, which must also drop the tagged call that is due
  // in that same frame, and free its tag.
  timer::delay(0, [] { AnyModuleState::renewAccount(); });
  timer::delay(0, notes("due"), "tag");
  timer::callAt(12 * hour + 1, notes("call"));
  EXPECT_EQ(frames(5, 1), "");
  timer::delay(0, notes("next"), "tag");
  EXPECT_EQ(frames(1, 1), "next");
}

TEST_F(Timer, DaysAreThoseOfTheDevice) {
  // The signs in these zone texts are reversed: -8 means eight hours ahead of UTC, so 16:00 UTC is
  // midnight there. Weeks run from Monday as 1 to Sunday as 7. At midnight a full day is left, not
  // 0, and the days of the time changes have 23 and 25 hours.
  struct {
    const char* zone;
    double time;
    const char* date;
    int64_t week, leftOfDay;
  } cases[] = {
      {"UTC0", noon, "2023-11-15 12:00:00", 3, 12 * hour},
      {"<+08>-8", noon + 4 * hour, "2023-11-16 00:00:00", 4, day},
      {"<+0545>-5:45", noon, "2023-11-15 17:45:00", 3, 6 * hour + 900},
      {"<-0330>3:30", 1'704'079'799, "2023-12-31 23:59:59", 7, 1},
      // The night before summer time begins, and the day on which it ends.
      {"CET-1CEST,M3.5.0,M10.5.0/3", 1'711'839'600, "2024-03-31 00:00:00", 7, 23 * hour},
      {"CET-1CEST,M3.5.0,M10.5.0/3", 1'729'983'600, "2024-10-27 01:00:00", 7, 24 * hour},
  };
  for (auto& [zone, time, date, week, left] : cases) {
    headless::clock::setZone(zone);
    timer::seclocal();
    timer::set_cur_ser_time(time);
    EXPECT_EQ(timer::dashedDateToSecond(), date) << zone;
    EXPECT_EQ(timer::dayOfWeek(), week) << zone;
    EXPECT_EQ(timer::secondsToMidnight(), left) << zone;
  }
  // The zone of the last case still holds: these are 00:00 and 23:00 of the same day.
  EXPECT_TRUE(timer::isSameDate(1'729'980'000, 1'729'980'000 + 24 * hour));  // a day of 25 hours
  EXPECT_EQ(timer::localDate(-1), timer::Date());
}

TEST_F(Timer, MonthsHaveTheirDays) {
  for (auto [year, month, days] :
       {std::array{2024, 2, 29}, {2100, 2, 28}, {2000, 2, 29}, {2023, 4, 30}, {2023, 13, 0}, {2023, 0, 0}})
    EXPECT_EQ(timer::daysInMonth(year, month), days) << year << '-' << month;
}

TEST_F(Timer, ServerDaysChangeAtTheHourOfTheOpening) {
  // Days are counted from 1 in steps of 24 hours since the given moment. The opening was 86399
  // seconds ago, which is day 1, and one more second makes it day 2. Three full days since the
  // merger make day 4.
  timer::setServerTimes([] { return timer::ServerTimes{int64_t(noon) - day + 1, int64_t(noon) - 3 * day}; });
  EXPECT_EQ(timer::daysSinceOpening(), 1);
  EXPECT_EQ(timer::daysSinceMerger(), 4);
  timer::update(1);
  EXPECT_EQ(timer::daysSinceOpening(), 2);
}

TEST_F(Timer, DurationsReadAsPlayersKnowThem) {
  // The formats differ in what they do at the edges. Hours wrap after a day in
  // hoursMinutesSeconds, so 25 hours read 01:00:00, but run on in countdownText. Countdowns drop a
  // fraction, while minutesSeconds turns 59.5 into 01:00. inLargestUnit rounds up and changes its
  // unit only above a full one: 3600 is 60 min, 3601 is 2 h. Negative durations read as zero.
  const std::pair<std::string, std::string_view> cases[] = {
      {timer::hoursMinutesSeconds(3725), "01:02:05"},
      {timer::hoursMinutesSeconds(90000), "01:00:00"},
      {timer::countdownText(90000), "25:00:00"},
      {timer::countdownText(3659.5), "01:00:59"},
      {timer::shortCountdownText(59.5), "00:59"},
      {timer::minutesSeconds(59.5), "01:00"},
      {timer::minutesSeconds(-3), "00:00"},
      {timer::daysHoursMinutes(90061), "01 d 01 h 01 min"},
      {timer::hoursMinutesSeconds(18000), "05:00:00"},
      {timer::hoursMinutesSeconds(-1), "00:00:00"},
      {inLargestUnit(3600), "60 min"},
      {inLargestUnit(3601), "2 h"},
      {inLargestUnit(86400), "24 h"},
      {inLargestUnit(0), ""},
      {inUnits(0), ""},
      {inUnits(3661, true), "1 h 1 min"},
      {inUnits(86400 + 2), "1 d 2 s"},
      {timer::minutesToHundredths(3600 + 83.57), "01:23:57"},
      {timer::minutesToHundredths(59.9999), "00:59:99"},
      {timer::minutesToHundredths(-0.5), "00:00:00"},
      {timer::hoursToHundredths(90000 + 5.25), "25:00:05:25"},
      {durationInStyle(90061), "1 d 1 h 1 min 1 s"},
      {durationInStyle(86400, 4), "1 d 0 h 0 min"},
      {durationInStyle(90061, 5), "1 d 1:1:1"},
      {durationInStyle(90061, 6), ""},
      {durationInStyle(3600, 3), "1 h 0 min"},
      {durationInStyle(3661, 4), "1 h 1 min 1 s"},
      {durationInStyle(59.5, 2), "1 min"},
      {durationInStyle(61, 5), "1:1"},
      {durationInStyle(61, 6), "1 min 1 s"},
      {durationInStyle(7, 3), "7 s"},
      {callFeature("convertSecondToTime", {7}).text(), "7 s"},
      {callFeature("timer.GetTimeMsStr", {7}).text(), "00:07:00"},
  };
  for (auto& [text, wanted] : cases) EXPECT_EQ(text, wanted);
  timer::set_cur_ser_time(noon - 9 * day - 5 * hour);
  EXPECT_EQ(timer::dateAndTime(), "2023-11-06 07:00");
}

TEST_F(Timer, DatesMayRunOver) {
  headless::clock::setZone("CET-1CEST,M3.5.0,M10.5.0/3");
  // Fields out of range carry over: month 0 is the December before, so its 31st at hour 25 is
  // 01:00 on January 1. Days are added by the calendar, not as 86400 seconds, which would be an
  // hour off across the time change.
  const std::pair<timer::Date, timer::Date> cases[] = {
      {{2023, 11, 15, 12, 30, 5}, {2023, 11, 15, 12, 30, 5}},
      {{2023, 13, 1}, {2024, 1, 1}},
      {{2024, 3, 0}, {2024, 2, 29}},
      {{2023, 0, 31, 25}, {2023, 1, 1, 1}},
      {{2024, 3, 25 + 7}, {2024, 4, 1}},  // summer time has begun in between
      {{2024, 10, 21 + 7}, {2024, 10, 28}},
  };
  for (const auto& [told, meant] : cases)
    EXPECT_EQ(timer::localDate(timer::timeOf(told)), meant) << meant.day;
}

TEST_F(Timer, DurationsAreToldInWords) {
  for (auto [key, text] :
       {std::pair("VipMain_Desc8", "{0}d"),
        {"VipMain_Desc9", "{0}h {1}m"},
        {"VipMain_Desc27", "{0}h"},
        {"VipMain_Desc36", "{0}m"},
        {"SHJDText126", "{0}m {1}s"},
        {"SHJDText127", "{0}s"}})
    headless::setText(key, text);
  // Units are rounded up, so 100 hours are 5 days. The waiting time is rounded before it is split:
  // 3599.5 seconds become 1h, not 59m 60s. Parts that are zero at the end are left out.
  const std::pair<std::string, std::string_view> cases[] = {
      {TimeManager::timeInWords(100 * hour), "5d"},
      {TimeManager::timeInWords(47.5 * hour), "2d"},
      {TimeManager::timeInWords(47.5 * hour, true), "47h 30m"},
      {TimeManager::timeInWords(2 * hour, true), "2h"},
      {TimeManager::timeInWords(90, false, true), "01:30"},
      {TimeManager::timeInWords(90), "2m"},
      {TimeManager::timeInWords(30), "<1m"},
      {TimeManager::timeInWords(-5), "<1m"},
      {TimeManager::waitingTimeText(125), "2m 5s"},
      {TimeManager::waitingTimeText(59), "59s"},
      {TimeManager::waitingTimeText(hour - 0.5), "1h"},
      {TimeManager::waitingTimeText(hour + 60), "1h 1m"},
  };
  for (auto& [text, wanted] : cases) EXPECT_EQ(text, wanted);
}

TEST_F(Timer, FeaturesGetSlowTicks) {
  LoadScript("tests/ticks");
  // 1/16 s is exact in binary, so the frames add up to a second.
  frames(16, 0.0625);
  // Four frames make 0.25 s, enough for a run, and the excess over 0.2 s is dropped. Carrying it
  // over would give five runs.
  EXPECT_EQ(ticks["fifth"], 4);
  EXPECT_EQ(ticks["second"], 1);
  EXPECT_EQ(ticks["hunt"], 1);  // it runs though the feature before it fails
  frames(1, 3.5);
  EXPECT_EQ(ticks["fifth"], 5);
  // Here the excess is kept: 3.5 s are worth three runs, one now and one in each of the next two
  // frames, with 0.5 s left over.
  EXPECT_EQ(ticks["second"], 2);
  frames(5, 0);  // after a long frame it runs in each of the next, until it has caught up
  EXPECT_EQ(ticks["second"], 4);
  EXPECT_EQ(ticks["fifth"], 5);
}

TEST_F(Timer, MidnightResetsReplaceEachOther) {
  TimeManager::atMidnight("square", notes("first"));
  frames(6, hour);
  TimeManager::atMidnight("square", notes("second"));
  // This frame ends exactly at midnight. The call comes only in the eleventh one-second frame
  // after it, and "first" never runs, as the same name was used again.
  EXPECT_EQ(frames(1, 6 * hour), "");
  EXPECT_EQ(frames(10, 1), "");
  EXPECT_EQ(frames(1, 1), "second");
  TimeManager::atMidnight("square", notes("third"));
  AnyModuleState::renewAccount();  // the call was meant for the player who has left
  EXPECT_EQ(frames(25, hour), "");
}

}  // namespace
