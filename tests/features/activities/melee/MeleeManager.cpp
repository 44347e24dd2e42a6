/*
 * Tests the melee: its entry button, its opening hours, the panel shown during the fight, the
 * teleporters and the end. The server decides whether the door is open, while the calendar in
 * FunctionFore decides when to ask it and when the menu shows the entry. State of the running
 * fight is held in fight(), fills from messages as soon as the map change is granted and is
 * dropped on leaving the map.
 */
#include "features/activities/melee/MeleeManager.h"

#include "core/Module.h"
#include "core/timer.h"
#include "headless/Clock.h"
#include "headless/GameStates.h"
#include "schema/DungeonManager.h"
#include "schema/PlayerInfo.h"
#include "schema/WorldServer.h"
#include "shared/activities/OpenWindow.h"
#include "shared/activities/TimedActivity.h"
#include "tests/LoggedIn.h"

using namespace MeleeManager;

namespace {

constexpr int64_t arena = 2110000, meadow = 7, me = 1;

struct Melee : LoggedIn {
  Melee() {
    table("Mapsetting", "ID MapAi\n2000000 999\n2110000 106\n7 16");
    table("globalSetup", "ID Param\nCommon_QuitTime 20");
    // Type 1 leads into a room and type 2 out of it. Rows 3 and 4 don't have exactly two
    // coordinates, so they must not move anyone.
    table("Dungeon_Teleport", "ID Type TeleportPosition\n1 1 [40,12.5]\n2 2 [5,6]\n3 1 [5]\n4 1 [5,6,7]");
    table("FunctionFore", "ID Oder TimeStart TimeEnd Week WeekUnite\n95 1 100 200 [1,3] [2,4,6]");
    table("Openaction", "ID Name\n95 Melee");
    logIn();
    opens({functionId});
  }
};

TEST_F(Melee, OpensWhileTheServerSaysSo) {
  MeleeMainPanel.Open({});
  tick();
  sent<msg::U2GS_MeleeState>();
  // Until the state has arrived the button does nothing. State 2 opens the door, and then a second
  // press is held back while the first waits.
  press("QiLinPanel", "Btn_Enter");
  EXPECT_TRUE(sentNothing());
  receive(msg::GS2U_MeleeState{.m_state = 2});
  press("QiLinPanel", "Btn_Enter");
  press("QiLinPanel", "Btn_Enter");
  sent<msg::U2GS_MeleeEnter>();
  EXPECT_TRUE(sentNothing());
}

TEST_F(Melee, WhoWaitsForTheDoorSeesItOpen) {
  constexpr double midnight = 1'700'006'400;  // a Wednesday
  auto at = [this](double second) {
    headless::clock::set(midnight + second);
    timer::set_cur_ser_time(midnight + second);
    tick();
  };
  at(50);
  // Armed at second 50, when the opening at 100 is still ahead.
  OpenWindow::armAll();
  MeleeMainPanel.Open({});
  tick();
  forgetSent();
  at(99);
  EXPECT_TRUE(sentNothing());
  // The open screen asks for the state again at the very second of the opening, so whoever waits
  // need not reopen it.
  at(100);
  sent<msg::U2GS_MeleeState>();
  MeleeMainPanel.Close();
  EXPECT_TRUE(menuShows("Melee"));
  enter(arena);
  EXPECT_FALSE(menuShows("Melee")) << "the player is there";
  at(200);
  EXPECT_TRUE(sentNothing());
}

TEST_F(Melee, ShowsWhatCameWhileTheMapWasLoading) {
  receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = arena});
  receive(msg::GS2U_MeleeMapTime{.m_bossTime = int64_t(timer::time()) + 10});
  // Each message replaces both times. This one has no boss time, so the timer set just before goes
  // away.
  receive(msg::GS2U_MeleeMapTime{.m_buffTime = int64_t(timer::time()) + 61});
  receive(msg::GS2U_MeleeRankTopList{
      .m_rankList = {{1, 8, "Anna", 90}, {2, me, "Mira", 45}}, .m_myRankValue = 45});
  for (int frame = 0; frame < 4; ++frame) tick();
  EXPECT_EQ(column("MeleePanel", "Ranks/List", "Value1"), "90|45");
  EXPECT_TRUE(sees("MeleePanel", "Times/Buff"));
  EXPECT_FALSE(sees("MeleePanel", "Times/Boss")) << "the later news holds";
  tick(62);
  EXPECT_FALSE(sees("MeleePanel", "Times/Buff"));
  // Leaving resets the fight, and the 45 points must not appear in the next one.
  enter(meadow);
  EXPECT_EQ(fight().score, 0);
}

TEST_F(Melee, TeleportersMoveThePlayerThemselves) {
  enter(arena);
  auto moves = [this](int64_t error, int64_t player, int64_t teleporter) {
    headless::scene().hostRequests.clear();
    receive(msg::GS2U_UseTeleporter{error, player, teleporter});
    return headless::scene().hostRequests.empty() ? "" : headless::scene().hostRequests[0];
  };
  // None of these moves the player: an error, someone else's id, two malformed positions and an
  // unknown teleporter.
  EXPECT_EQ(moves(1, me, 1) + moves(0, 8, 1) + moves(0, me, 3) + moves(0, me, 4) + moves(0, me, 9), "");
  EXPECT_FALSE(fight().isInRoom);
  EXPECT_EQ(moves(0, me, 1), "FlyTo 40.0 12.5");
  EXPECT_TRUE(fight().isInRoom);
  EXPECT_EQ(moves(0, me, 2), "FlyTo 5.0 6.0");
  EXPECT_FALSE(fight().isInRoom);
}

TEST_F(Melee, EndsWithItsRankingAndTheWayOut) {
  msg::GS2U_MeleeMapResult end;
  end.m_resultRankList = {{.m_rank = 1, .m_playerName = "Anna"}};
  enter(meadow);
  receive(end);
  tick();
  EXPECT_FALSE(isOpen("BattleEndRankPanel")) << "of a fight that the player has left";
  enter(arena);
  receive(msg::GS2U_MeleeBossResult{.m_bossID = 5});
  tick();
  EXPECT_TRUE(isOpen("KillRewardPanel"));
  // The final ranking closes the reward panel of the boss, which would otherwise lie over the same
  // screen.
  receive(end);
  tick();
  EXPECT_TRUE(isOpen("BattleEndRankPanel"));
  EXPECT_FALSE(isOpen("KillRewardPanel"));
  forgetSent();
  // One second more than Common_QuitTime, after which the player is led out without pressing
  // anything.
  tick(21);
  EXPECT_EQ(sent<msg::U2GS_RequestEnterMap>().m_mapDataID, 0);
}

TEST_F(Melee, HasOtherDaysOnceServersAreJoined) {
  // The function is fetched once and called twice. It looks at the server's state on each call, so
  // news of joined servers switches it from Week to WeekUnite.
  const auto weekdays = TimedActivity::of(functionId).weekdays;
  EXPECT_EQ(weekdays(1), (List<int64_t>{1, 3}));
  EXPECT_TRUE(CommonUI::nextDayOf(functionId)) << "the calendar knows the next one";
  receive(msg::GS2U_WorldServerForeShowInfo{.m_state = 5});
  EXPECT_EQ(weekdays(1), (List<int64_t>{2, 4, 6}));
}

}  // namespace
