/*
 * Tests windows of the day that open, close and are announced beforehand, and turnAt, which finds
 * the window that counts at a given second. Two windows, race and walk, live as long as the
 * program and read their hours from lists which the tests fill; what they do is written to told. A
 * test sets the time with at(), arms the windows with armAll(), and moves on from moment to
 * moment. The fixture's destructor empties the shared lists, so that no hours reach the next test.
 */
#include "shared/activities/OpenWindow.h"

#include "core/timer.h"
#include "headless/Clock.h"
#include "headless/HostAnnouncements.h"
#include "shared/activities/ServerSwitchManager.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "tests/Game.h"

namespace {

constexpr int64_t raceSwitch = 9003, hour = 3600;
constexpr double midnight = 1'700'006'400;  // 2023-11-15 00:00:00 UTC
std::string told;
List<OpenWindow::Hours> hours;

const OpenWindow race{
    {.switchId = raceSwitch,
     .today = [] { return hours; },
     .warnings = "RaceWarnings",
     .notice = "Race",
     .noticeKey = "RaceSoon",
     .turned = [](bool open) { told += open ? "opens " : "closes "; }}};

List<OpenWindow::Hours> walkHours;
// Unlike race it has no switch. Its hours are empty except in the test that fills them, so
// elsewhere it adds nothing to told.
const OpenWindow walk{
    {.today = [] { return walkHours; },
     .warnings = "RaceWarnings",
     .notice = "Race",
     .noticeKey = "RaceSoon",
     .turned = [](bool) { told += "walk "; }}};

struct Windows : Game {
  Windows() {
    ServerSwitchManager::setSwitch(raceSwitch, true);
    table("globalSetupText", "ID Param2\nRaceWarnings [[600,300]]");
    table("NoticeChannel", "ID Index channel\n1 Race [[3]]");
    text("RaceSoon", "in {0} minutes");
    hours = {{10 * hour, 11 * hour}, {20 * hour, 21 * hour}};
  }
  ~Windows() override { told.clear(), hours = walkHours = {}; }
  // Sets the server's time and the engine's clock to the same moment, then runs a tick so that
  // whatever is due happens.
  void at(double secondOfDay) {
    timer::set_cur_ser_time(midnight + secondOfDay);
    headless::clock::set(midnight + secondOfDay);
    tick();
  }
};

TEST_F(Windows, OpenAndCloseEachDay) {
  // 400 seconds ahead, the warning at 600 has passed and only the one at 300 is left, which says 5
  // minutes. Arming twice must not announce it twice.
  at(10 * hour - 400);
  OpenWindow::armAll();
  OpenWindow::armAll();  // again, as each time when the player comes to the city
  EXPECT_FALSE(race.isOpen());
  at(10 * hour - 300);
  EXPECT_EQ(
      headless::announcements(),
      (std::vector<headless::HostAnnouncement>{{headless::HostAnnouncement::twoSideText, "in 5 minutes"}}));
  at(10 * hour);
  EXPECT_TRUE(race.isOpen());
  EXPECT_EQ(told, "opens ");
  at(11 * hour);
  EXPECT_FALSE(race.isOpen());
  ServerSwitchManager::setSwitch(raceSwitch, false);
  headless::announcements().clear();
  at(20 * hour - 300);
  at(20 * hour + 1);
  EXPECT_EQ(told, "opens closes ") << "it was switched off meanwhile";
  EXPECT_TRUE(headless::announcements().empty());
}

TEST_F(Windows, AreAnnouncedToWhoeverPlays) {
  walkHours = std::exchange(hours, {});
  at(9 * hour);
  OpenWindow::armAll();
  at(10 * hour - 600);
  EXPECT_EQ(headless::announcements().size(), 1u);
  headless::announcements().clear();
  DungeonManager::forgetAccount();
  // The second warning, a moment after midnight and 10:00 on the next day: none of them may wake a
  // window of the forgotten account.
  for (double second : {10.0 * hour - 300, 24.0 * hour + 11, 34.0 * hour}) at(second);
  EXPECT_TRUE(headless::announcements().empty());
  EXPECT_EQ(told, "");
}

TEST_F(Windows, OpenOnADayOnWhichTheyAreSwitchedOn) {
  // The windows are armed while there are no hours. Setting the switch has to make race ask for
  // its hours again, without another armAll().
  const auto later = std::exchange(hours, {});
  at(9 * hour);
  OpenWindow::armAll();
  hours = later;
  ServerSwitchManager::setSwitch(raceSwitch, true);
  at(10 * hour);
  EXPECT_EQ(told, "opens ");
}

TEST(Turns, TheWindowThatRunsOrTheNextOne) {
  const List<OpenWindow::Hours> day{{10 * hour, 11 * hour}, {20 * hour, 21 * hour}};
  struct {
    int64_t second;
    OpenWindow::Turn turn;
  } const cases[] = {
      {9 * hour, {1, hour, 2 * hour}},
      {10 * hour, {1, 0, hour}},
      {11 * hour, {1, -hour, 0}},
      {11 * hour + 1, {2, 9 * hour - 1, 10 * hour - 1}},
      {21 * hour + 1, {1, 13 * hour - 1, 14 * hour - 1, true}},
  };
  for (const auto& [second, wanted] : cases) {
    const auto turn = turnAt(second, day);
    ASSERT_TRUE(turn);
    EXPECT_EQ(
        std::tuple(turn->number, turn->toStart, turn->toEnd, turn->tomorrow),
        std::tuple(wanted.number, wanted.toStart, wanted.toEnd, wanted.tomorrow))
        << second;
  }
  EXPECT_FALSE(turnAt(0, {}));
}

}  // namespace
