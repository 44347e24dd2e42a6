
/*
 * Checks that a new day reaches the screens, the state kept for a day and the requests to the
 * server, whether the clock passes midnight or the server sends its daily counts again. The
 * fixture stands an hour before midnight, tells some server values and opens a screen that reads
 * the time and the counts as it is drawn. Tests move the clock with at() and let the server begin
 * its day with resets(). A DayState that falls back to 0 shows that the day before has ended.
 */
#include "shared/start/TimeManager.h"
#include "core/ModuleState.h"
#include "core/timer.h"
#include "features/activities/darts/DartManager.h"
#include "features/couples/trial/CoupleTrialManager.h"
#include "features/guild/GuildManagerPrivate.h"
#include "features/promotions/FestivalBattle.h"
#include "headless/EngineFlaws.h"
#include "headless/GameStates.h"
#include "schema/CoupleTrialManager.h"
#include "schema/DartManager.h"
#include "schema/DungeonManager.h"
#include "schema/FestivalBattle.h"
#include "schema/ServerValueManager.h"
#include "schema/StoryDungeonManager.h"
#include "screens/PanelScript.h"
#include "shared/player/ServerValue.h"
#include "tests/Game.h"

namespace {

constexpr ServerValue runsToday{valueOfToday, 63};

// A screen as most are: it reads all that it shows when it is drawn, and follows no events.
const Screen<> dayScreen{.path = "tests/DayPanel"};
class DayPanel final : public PanelScript {
  Controls controls() override {
    return {{"Today", says([] {
               return str(
                   "weekday ", timer::dayOfWeek(), ", runs ", runsToday(), ", day ",
                   timer::daysSinceOpening());
             })}};
  }
  void enable() override {
    // This runs each time the screen is enabled, and the name tells that it is the same request
    // again, so asked may still grow only once a day.
    TimeManager::askEachDay("DayPanel", [] { ++asked; });
  }

 public:
  // Static, so that tests can read it without the panel; it outlives a test and is set to 0 before
  // it is checked.
  static inline int64_t asked = 0;
};
SCREEN(dayScreen, DayPanel)

const Screen<> minuteScreen{.path = "tests/MinutePanel"};
class MinutePanel final : public PanelScript {
  Controls controls() override {
    // Minutes within the current hour: 119 seconds past the hour give 1, and 120 give 2.
    return {{"Age", says([] { return str(timer::timeOfDay() / 60 % 60, " min ago"); })}};
  }
  void enable() override {
    // Set by a test before this screen opens, to hide the day screen beneath it.
    if (covers) keep(covering(scene(), 0));
  }

 public:
  static inline bool covers = false;
};
SCREEN(minuteScreen, MinutePanel)

struct NewDay : InGame {
  static constexpr int64_t midnight = 1'700'006'400, hour = 3600;  // a Wednesday's
  NewDay() {
    at(midnight - hour);
    // The server opened six hours before midnight. The hour before midnight is thus in its day 1,
    // and 18 hours after midnight, a full 24 since the opening, day 2 begins.
    receive(msg::GS2U_VariantDataSetAll{valueOfWorld, {{.m_index = 3, .m_value = midnight - 6 * hour}}});
    receive(msg::GS2U_VariantDataSet{valueOfToday, {{.m_index = 63, .m_value = 5}}});
    tick(5);
    tick();
    dayScreen.Open();
    tick();
  }
  // The tick matters: setting the clock alone lets nobody notice the new time.
  void at(int64_t time) {
    timer::set_cur_ser_time(double(time));
    tick();
  }
  void resets(int64_t runs) {  // the server tells its counts of a new day
    receive(msg::GS2U_VariantDataSetAll{valueOfToday, {{.m_index = 63, .m_value = runs}}});
    // Requests for a new day wait for a while after the counts arrive, as more may still be on its
    // way. Five seconds cover that, and the next tick lets the screens follow.
    tick(5);
    tick();
  }
  std::string today() { return read("DayPanel", "Today"); }
};

TEST_F(NewDay, IsSeenOnAllScreensThatShow) {
  EXPECT_EQ(today(), "weekday 2, runs 5, day 1");
  at(midnight);
  // Midnight changes the weekday, but the runs stay at 5 until the server tells its new counts.
  EXPECT_EQ(today(), "weekday 3, runs 5, day 1");
  resets(1);
  EXPECT_EQ(today(), "weekday 3, runs 1, day 1");
  at(midnight + 18 * hour);  // the server counts its days from its opening
  EXPECT_EQ(today(), "weekday 3, runs 1, day 2");
}

// An activity ends, or a report grows older, while its screen stays open and the server tells nothing.
TEST_F(NewDay, SoIsEachMinute) {
  minuteScreen.Open();
  // One second before a full minute, so a single tick of a second is enough to change the text.
  at(midnight - hour + 119);
  EXPECT_EQ(read("MinutePanel", "Age"), "1 min ago");
  tick(1);
  tick();
  EXPECT_EQ(read("MinutePanel", "Age"), "2 min ago");
}

TEST_F(NewDay, EndsWhatCountsForTheDayBeforeAndNothingElse) {
  static DayState<int64_t> counted;
  *counted = 1;
  tick();
  at(midnight - 1);
  EXPECT_EQ(*counted, 1) << "the device had another date than the server tells";
  // Now the opening lies 60 hours before midnight. Twelve hours after midnight makes 72 hours,
  // three full days, so day 4 begins there.
  receive(msg::GS2U_VariantDataSetAll{valueOfWorld, {{.m_index = 3, .m_value = midnight - 60 * hour}}});
  at(midnight - 1);
  EXPECT_EQ(*counted, 1) << "a login tells when the server has opened";
  at(midnight);
  // Writing 2 after the check lets the last line tell whether the state was cleared a second time.
  EXPECT_EQ(std::exchange(*counted, 2), 0);
  at(midnight + 12 * hour);  // the server counts its days from its opening
  EXPECT_EQ(today(), "weekday 3, runs 5, day 4");
  EXPECT_EQ(*counted, 2);
}

TEST_F(NewDay, KnowsNothingOfWhatCameBeforeItWhileAMapWasLoading) {
  static DayState<int64_t> counted;
  const auto hears = message::subscribe<msg::GS2U_VariantDataSet>([] { ++*counted; });
  headless::engineFlaws.mapSeconds = 10;
  at(midnight - 2);
  receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = 2000000});
  receive(msg::GS2U_VariantDataSet{valueOfToday, {{.m_index = 63, .m_value = 6}}});
  tick(1);
  EXPECT_EQ(runsToday(), 5);
  tick(2);
  EXPECT_EQ(runsToday(), 6);
  // The held message did arrive, as the 6 shows, and raised the counter. It is 0 because the
  // message was handled before the old day was ended; the other way round, the new day would start
  // with 1.
  EXPECT_EQ(*counted, 0);
  tick(10);
  EXPECT_EQ(*counted, 0);
  // The flaws are global and would slow down map loading in later tests.
  headless::engineFlaws = {};
}

// The server may be in another time zone than the device, and take a while to begin its day.
TEST_F(NewDay, OfTheServerEndsWhatCountsForTheLastOne) {
  static DayState<int64_t> counted;
  at(midnight + 7 * hour);
  *counted = 1;
  // The first full set of today's counts is taken for the login. Only a later one, on a connection
  // that was not lost, begins a day.
  resets(5);
  EXPECT_EQ(*counted, 1) << "a login tells all counts, and begins no day";
  headless::scene().reconnected = true;
  resets(5);
  EXPECT_EQ(*counted, 1) << "nor does a connection that is back";
  headless::scene().reconnected = false;

  DayPanel::asked = 0;
  // Other kinds of values do not begin a day; today's counts in the next message do, even when the
  // list is empty.
  receive(msg::GS2U_VariantDataSetAll{valueOfPlayer});
  EXPECT_EQ(*counted, 1);
  receive(msg::GS2U_VariantDataSetAll{valueOfToday});
  // The state is cleared at once, but screens ask only after the wait. What is done in between
  // belongs to the new day and has to survive it.
  EXPECT_EQ(std::exchange(*counted, 2), 0);
  EXPECT_EQ(DayPanel::asked, 0) << "not all is told yet";
  tick(5);
  tick();
  tick();
  EXPECT_EQ(DayPanel::asked, 1);
  EXPECT_EQ(*counted, 2) << "it was done on the new day";
  resets(0);
  EXPECT_EQ(*counted, 2) << "the server tells the same day again";
  // Seven in the morning of the next day, when another reset counts as new again.
  at(midnight + 31 * hour);
  DayPanel::asked = 0;
  resets(0);
  tick();
  EXPECT_EQ(DayPanel::asked, 1);
}

// After a lost connection no news tells that a day has begun, but the server's count of days does.
TEST_F(NewDay, OfTheServerMayBeginWhileTheConnectionIsLost) {
  static DayState<int64_t> counted;
  int64_t begun = 0;
  const auto hears = eventHub::subscribe(TimeManager::serverDayBegins, [&](const Value&) { ++begun; });
  // Plays a return after a lost connection: today's counts come first and prove nothing, then the
  // server's number for the day decides.
  const auto comesBackOn = [&](int64_t day) {
    headless::loseConnection();
    receive(msg::GS2U_VariantDataSetAll{valueOfToday});
    receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = 2000000});
    receive(msg::GS2U_ServerTime{.m_serverDay = day});
    tick(5);
    tick();
  };
  resets(5);  // of the login
  receive(msg::GS2U_ServerTime{.m_serverDay = 7});
  *counted = 1;
  // The same number as at the login means that no day was missed. The 8 after it begins one, and a
  // second 8 does not.
  comesBackOn(7);
  EXPECT_EQ(begun, 0);
  EXPECT_EQ(*counted, 1);
  comesBackOn(8);
  EXPECT_EQ(begun, 1);
  EXPECT_EQ(*counted, 0);
  comesBackOn(8);
  EXPECT_EQ(begun, 1);
  at(midnight + 24 * hour);
  resets(0);
  // The reset has begun this day already, so the new number 9 must not begin it again: two in all.
  receive(msg::GS2U_ServerTime{.m_serverDay = 9});
  EXPECT_EQ(begun, 2) << "once each day";
}

TEST_F(NewDay, IsAskedForOnceTheServerHasBegunIt) {
  at(midnight - 1);
  DayPanel::asked = 0;
  for (int64_t day = 1; day <= 2; ++day) {
    // The server sends no reset here, so twelve seconds after midnight are enough to be asked
    // without one. Neither enabling the screen at midnight nor opening it again below may add
    // another call.
    for (int64_t second = 0; second < 12; ++second) tick(1);  // each midnight enables the screen anew
    EXPECT_EQ(DayPanel::asked, day);
    at(midnight + day * 24 * hour - 1);
    dayScreen.Close();
    dayScreen.Open();
    tick(0);
  }
}

TEST_F(NewDay, IsAskedForAlsoWhileAScreenIsCovered) {
  at(midnight + 7 * hour);
  resets(5);
  MinutePanel::covers = true;
  minuteScreen.Open();
  tick();
  ASSERT_FALSE(sees("DayPanel", "Today"));
  DayPanel::asked = 0;
  resets(0);
  tick();
  // The covered screen asks while it is hidden, and must not ask once more when it is uncovered.
  EXPECT_EQ(DayPanel::asked, 1);
  minuteScreen.Close();
  tick();
  EXPECT_EQ(DayPanel::asked, 1);
  MinutePanel::covers = false;
}

// These screens show what the server tells only when it is asked.
TEST_F(NewDay, IsAskedForWhereTheServerTellsNothingByItself) {
  receive(msg::GS2U_sendDartsBaseInfo{.m_endTime = 2 * midnight, .m_showEndTime = 2 * midnight});
  CoupleTrialManager::CoupleTrialPanel.Open({});
  PromotionCenterManager::festivalBattle::FestivalBattlePanel.Open();
  DartManager::DartPanel.Open({});
  GuildManager::GuildDungeonPanel.Open({});
  // This one passes for the login. Sent messages are forgotten after it, so the requests found
  // below come from the second reset and not from opening the screens.
  resets(0);  // of the login
  receive(msg::GS2U_GetMainCopyMapInfo{.m_chapterInfoList = {{.m_chapterID = 1}}});
  forgetSent();
  resets(0);
  tick();
  sent<msg::U2GS_GetMainCopyMapInfo>();
  sent<msg::U2GS_getDungeonCoupleInfo>();
  sent<msg::U2GS_GetDungeonLoveInfo>();
  sent<msg::U2GS_getDartsInfo>();
  sent<msg::U2GS_GetGuildDungeonInfo>();
}

}  // namespace
