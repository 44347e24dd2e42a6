/*
 * Tests two kinds of boss fights: those that come to the fields at fixed hours of an activity, and
 * those for which other players are found first. An activity record with its intervals and bosses
 * goes in as a server message, the clock is set to chosen seconds after midnight, and the
 * managers' answers or the panels are compared. For the field bosses much turns on a wish of the
 * player: asking for the panel sends a request, and the panel opens with the answer unless a
 * refusal has ended the wish before.
 */
#include "core/Module.h"
#include "core/timer.h"
#include "features/bosses/field/FieldBossManager.h"
#include "features/bosses/field/MatchedBossManager.h"
#include "headless/Clock.h"
#include "headless/Screens.h"
#include "host/Texts.h"
#include "schema/DungeonManager.h"
#include "schema/PromotionCenterManager.h"
#include "schema/ServerSwitchManager.h"
#include "schema/ServerValueManager.h"
#include "shared/dungeons/DungeonWays/DungeonWays.h"
#include "shared/ways/UIJumpManager/UIJumpManager.h"
#include "tests/Game.h"

namespace {

using namespace FieldBossManager;
constexpr int64_t midnight = 1772409600, city = 2000000;

// Sets the engine's clock and the game's server time together, so that a jump leaves no gap
// between them. As the first base of the fixture it puts the time at 500 seconds past midnight
// before the game is built.
struct Clock {
  Clock() { at(500); }
  static void at(int64_t second) {
    headless::clock::set(double(midnight + second));
    timer::set_cur_ser_time(double(midnight + second));
  }
};

struct FieldBosses : Clock, InGame {
  FieldBosses() {
    opens({123, 23});
    receive(msg::GS2U_ActivityOpenList{.m_activity_list = {{42}}});
  }
  // Sends the record as activity 70, running from midnight for the given seconds. Id, type and
  // both times are overwritten, so a caller fills in just the intervals and bosses.
  void runs(msg::ActivityBaseRecord activity, int64_t until = 2000) {
    activity.m_id = 70;
    activity.m_type = 7;
    activity.m_startTime = midnight;
    activity.m_endTime = midnight + until;
    receive(msg::GS2U_sendActivityBaseList{.m_activity_list = {activity}});
  }
  // The usual activity: bosses at 600 and 900, with intervals of 60 seconds. Births, bosses and
  // maps are parallel lists, so the second boss is 9101 on map 3200001.
  void runs(int64_t until = 2000) {
    runs(
        {.m_interval_list = {{600, 660}, {900, 960}},
         .m_bossList = {{5, {{600}, {900}}, {9001, 9101}, {0, 3200001}}}},
        until);
  }
};

TEST_F(FieldBosses, ComeAtTheirTimes) {
  EXPECT_FALSE(untilBirth());
  EXPECT_FALSE(hours());
  constexpr int64_t day = 86400;
  // Two days, so that at 990, after the last interval of the day, the first of the next day still
  // counts.
  runs(2 * day);
  struct Case {
    int64_t now, birth, number, toStart, toEnd;
  };
  // The next birth and the current interval are told apart: at 630 the first interval began 30
  // seconds ago and ends in 30, while the next boss is due in 900 - 630 = 270. At 990 both mean
  // tomorrow's first, in 86400 + 600 - 990 = day - 390 seconds, and the number starts at 1 again.
  for (const Case& at : std::initializer_list<Case>{
           {600, 0, 1, 0, 60},
           {630, 270, 1, -30, 30},
           {700, 200, 2, 200, 260},
           {990, day - 390, 1, day - 390, day - 330}}) {
    SCOPED_TRACE(at.now);
    Clock::at(at.now);
    EXPECT_EQ(untilBirth(), at.birth);
    ASSERT_TRUE(hours());
    EXPECT_EQ(hours()->number, at.number);
    EXPECT_EQ(hours()->toStart, at.toStart);
    EXPECT_EQ(hours()->toEnd, at.toEnd);
  }
  // The activity ends on the very second at which tomorrow's first interval would begin, so at 990
  // nothing comes any more.
  runs(day + 600);
  EXPECT_FALSE(untilBirth() || hours()) << "it is over by then";

  EXPECT_EQ(bornIn(1).mapId, 0);
  EXPECT_EQ(bornIn(2).mapId, 3200001);
  EXPECT_EQ(bornIn(2).bossId, 9101);
  EXPECT_EQ(bornIn(3).bossId, 9001) << "the first one";
  runs({.m_interval_list = {{600, 660}, {900, 0}}});
  EXPECT_FALSE(hours());
}

TEST_F(FieldBosses, WhoeverFoughtThemClaimsRewards) {
  runs();
  tick(1);
  forgetSent();
  EXPECT_FALSE(sees("MainMenuPanelDy", "A boss is in the fields"));
  receive(msg::GS2U_BossActivityBossNotify{2});
  tick(1);
  press("MainMenuPanelDy", "A boss is in the fields");
  // 70 is the activity's id from runs, 5 the first number of its entry in the boss list.
  EXPECT_EQ(sent<msg::U2GS_BossActivityInfo>(), (msg::U2GS_BossActivityInfo{70, 5}));
  receive(msg::GS2U_BossActivityInfo{.m_errorCode = 103026});
  // The second number of an award is its state. At 1 it has a claim button, as the award with
  // index 2 does in row 1.
  const msg::GS2U_BossActivityInfo info{
      .m_awardList = {{1, 2, {{30001, 1}}}, {2, 1, {{30002, 3}}}, {3, 0, {}}}};
  receive(info);
  EXPECT_FALSE(isOpen("WildBossActivityTopPanel")) << "the wish has ended with the refusal";
  press("MainMenuPanelDy", "A boss is in the fields");
  receive(info);
  EXPECT_EQ(read("WildBossActivityTopPanel", "Boss"), "Old vixen");
  EXPECT_NE(headless::show().find("<model 77>"), std::string::npos);
  EXPECT_FALSE(isOpen("Common3DModelPanel0")) << "it would lie in front of the buttons";
  const Node place = headless::findScreen("WildBossActivityTopPanel").child("Model");
  EXPECT_TRUE(place.hasChild("Platform")) << "the boss stands on one";
  forgetSent();

  press("WildBossActivityTopPanel", "Awards/1/Btn_Claim");
  press("WildBossActivityTopPanel", "Awards/1/Btn_Claim");
  EXPECT_EQ(sent<msg::U2GS_BossActivityAwardReceive>(), (msg::U2GS_BossActivityAwardReceive{70, 5, 2}));
  EXPECT_TRUE(sentNothing()) << "once";
  receive(msg::GS2U_BossActivityAwardReceive{.m_index = 2});
  EXPECT_TRUE(isOpen("CommonAnim"));
  EXPECT_FALSE(sees("WildBossActivityTopPanel", "Awards/1/Btn_Claim"));
  // The notice carries no awards itself: the game asks for the list again, and the new button
  // comes with the answer.
  receive(msg::GS2U_BossActivityAwardNotify{});
  sent<msg::U2GS_BossActivityInfo>();
  receive(msg::GS2U_BossActivityInfo{.m_awardList = {{3, 1, {{30001, 1}}}}});
  EXPECT_TRUE(sees("WildBossActivityTopPanel", "Awards/0/Btn_Claim")) << "it can be claimed by now";

  callFeature("WildAutoManager.GS2U_WildAutoBoss", {0});
  tick(1);
  EXPECT_FALSE(sees("MainMenuPanelDy", "A boss is in the fields"));
  Clock::at(2000);
  tick(1);
  EXPECT_EQ(read("WildBossActivityTopPanel", "Ends"), "This is over.");
  EXPECT_FALSE(sees("WildBossActivityTopPanel", "Birth"));
  forgetSent();
  openOnceTold();
  EXPECT_TRUE(sentNothing());
  runs(msg::ActivityBaseRecord{});
  openOnceTold();
  // Three texts have gathered since the start: from the refusal, from opening at the end time
  // 2000, and from opening with a record that lists no bosses.
  EXPECT_EQ(floatTexts(), "The battleground is full.|This is over.|No boss comes.");
}

TEST_F(FieldBosses, TheNextActivityBeginsAnew) {
  // Each lasts 1000 seconds, so 70 runs from 0 to 1000 and 71 from 3000 to 4000. At 2000 neither
  // does.
  const auto comes = [](int64_t id, int64_t start) {
    return msg::ActivityBaseRecord{
        .m_id = id, .m_type = 7, .m_startTime = midnight + start, .m_endTime = midnight + start + 1000};
  };
  // The tick lets the menu catch up before the screens are read as text, where (!) behind the
  // entry is its mark.
  const auto isLit = [this] {
    tick(1);
    return headless::show().find("[A boss is in the fields] (!)") != std::string::npos;
  };
  receive(msg::GS2U_sendActivityBaseList{.m_activity_list = {comes(70, 0), comes(71, 3000)}});
  EXPECT_TRUE(isRunning());
  receive(msg::GS2U_BossActivityBossNotify{1});
  receive(msg::GS2U_BossActivityInfo{.m_awardList = {{1, 1, {{30001, 1}}}}});
  EXPECT_TRUE(isLit());
  Clock::at(2000);
  EXPECT_FALSE(isRunning());
  Clock::at(3000);
  EXPECT_TRUE(isRunning());
  EXPECT_FALSE(isLit()) << "these rewards have ended, and nobody has seen a boss";
  // The new notice brings the entry back, but unlit: the award that activity 70 left open must not
  // count for 71.
  receive(msg::GS2U_BossActivityBossNotify{1});
  tick(1);
  EXPECT_TRUE(sees("MainMenuPanelDy", "A boss is in the fields"));
  EXPECT_FALSE(isLit());
}

TEST_F(FieldBosses, AJumpLeadsThereAndBack) {
  int backs = 0;
  // The counter goes up when the player is led back: on a refusal, and when the opened panel is
  // quit, but not while the panel stands open.
  const auto jump = [&] { UIJumpManager::jumpToFunction(123, {.back = [&] { ++backs; }}); };
  jump();
  EXPECT_EQ(floatTexts(), ScriptCallHost::phrase("AutoExport613"));
  runs();
  jump();
  receive(msg::GS2U_BossActivityInfo{.m_errorCode = 103026});
  EXPECT_EQ(backs, 1);
  forgetSent();
  openOnceTold();  // both ask for the same at once
  jump();
  sent<msg::U2GS_BossActivityInfo>();
  EXPECT_TRUE(sentNothing()) << "once";
  receive(msg::GS2U_BossActivityInfo{});
  EXPECT_EQ(backs, 1);
  press("WildBossActivityTopPanel", "Btn_Quit");
  EXPECT_EQ(backs, 2);
}

TEST_F(FieldBosses, AMatchedFightTellsItsEnd) {
  int backs = 0;
  DungeonWays::openWorldBosses(0, [&] { ++backs; });
  EXPECT_EQ(sent<msg::U2GS_RequestWolrdBossInfo>().m_dungeonID, 1410002);
  receive(msg::GS2U_WolrdBossInfo{9101, 60, 2});
  EXPECT_EQ(read("WorldBossMainPanel", "Left"), "Fights left: 2");
  press("WorldBossMainPanel", "Find others");
  receive(msg::GS2U_MatchWorldBossResult{.m_errorCode = 103026});
  EXPECT_FALSE(sees("WorldBossMainPanel", "Start"));
  // In the first round 11 seconds pass, so the start, 10 seconds ahead, is missed and others can
  // be looked for again. In the second it is still to come, and Start can be pressed.
  for (bool misses : {true, false}) {
    press("WorldBossMainPanel", "Find others");
    receive(msg::GS2U_MatchWorldBossResult{.m_startTime = int64_t(timer::time()) + 10});
    if (misses) tick(11);
  }
  forgetSent();
  press("WorldBossMainPanel", "Start");
  sent<msg::U2GS_StartWorldBoss>();
  back();
  EXPECT_EQ(backs, 1);

  // Enters the fight's map and ticks before the result comes, so that it meets a player who is
  // already there.
  const auto fight = [&](int64_t won) {
    receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = 1410002});
    tick(1);
    receive(msg::GS2U_WorldBossDungeonResult{.m_isWin = won});
  };
  fight(0);
  // A lost fight is told on the same panel as a won one; its title is compared with that of
  // FBSuccessBG instead of fixed words.
  EXPECT_EQ(read("WorldBossSuccess", "Result"), read("FBSuccessBG", "Title"));
  callFeature("FBInfo.Settlement", {14});
  fight(1);
  press("WorldBossSuccess", "Btn_Exit");
  sent<msg::U2GS_RequestEnterMap>();
  // The exit is just a request. The panel is checked once the server has led the player to the
  // city.
  receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = city});
  tick(1);
  EXPECT_FALSE(isOpen("WorldBossSuccess"));
}

}  // namespace
