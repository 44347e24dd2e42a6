/*
 * Plays server and player at once to test the world boss feature: messages go in through receive,
 * ticks and presses follow, and the panels and sent requests are compared with what is expected.
 * The fixture sets the clock first and fills the tables next, so countdowns and level limits come
 * out the same on each run. Requests and floating texts gather until they are read, which is why
 * tests clear them before a step that must send or say nothing.
 */
#include "core/timer.h"
#include "features/bosses/BossHuntManager.h"
#include "headless/Clock.h"
#include "headless/Screens.h"
#include "headless/Widgets.h"
#include "schema/BossHuntManager.h"
#include "schema/DungeonManager.h"
#include "schema/PlayerInfo.h"
#include "schema/SOSManager.h"
#include "schema/ServerSwitchManager.h"
#include "schema/ServerValueManager.h"
#include "shared/menu/MainMenuManager.h"
#include "tests/Game.h"

using namespace BossHuntManager;

namespace {

constexpr int64_t crater = 3200001, glacier = 3200002, city = 2000000;
// In seconds; 46800 is 13 hours after midnight.
constexpr int64_t midnight = 1772409600, opening = 46800;

// A base of its own, listed before InGame, because bases are built in that order and the clock
// must stand before the game starts. 301 seconds before the opening is one second too early for
// the five-minute call.
struct At {
  At() { headless::clock::set(double(midnight + opening - 301)); }
};

struct WorldBosses : At, InGame {
  WorldBosses() : InGame(80, [] { table("globalSetup", "ID Param\nCommon_QuitTime 60"); }) {
    table(
        "WildBossNew",
        "ID NeedLevel BossrId OpenControl AutoHP\n3200001 50 [9101] 1 [7,5,30]\n3200002 90 [9201] 1 []\n3 1 "
        "[9001] 0 []");
    table("globalSetupText", "ID Param2\nQuickGet_World [[0,50,0],[51,79,0],[80,99,0]]");
    opens({78, 183});
    receive(msg::GS2U_ActivityOpenList{.m_activity_list = {{61}}});
  }
  // Plays the server's answer to a change of map, then drops what the game sent on arriving, so
  // that a later check sees just the test's own requests.
  void enter(int64_t map) {
    receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = map});
    tick(1);
    forgetSent();
  }
  static msg::GS2U_BossWorldRankInfo ranks() {
    return {.m_rank_list = {{1, 11, "Tom", 400}, {2, 1001, "Mira", 100}}, .m_my_rank = 2, .m_my_damage = 100};
  }
  const std::string self = "Ranks/Self/Value1";
};

TEST_F(WorldBosses, TheMainMenuCallsFromFiveMinutesBefore) {
  EXPECT_FALSE(sees("MainMenuPanelDy", "World boss"));
  tick(2);
  // 301 - 2 = 299 seconds are left, which is 04:59.
  EXPECT_EQ(read("MainMenuPanelDy", "Entries/0/TimeText"), "04:59");
  receive(msg::GS2U_sendDemonsRedPoint{{{WorldBoss, 1}}});
  tick(1);
  EXPECT_TRUE(headless::widget(headless::findScreen("MainMenuPanelDy").child("Entries/0")).redPoint);
  press("MainMenuPanelDy", "World boss");
  tick();
  EXPECT_TRUE(isOpen("TheOmenMainPanel"));
  back();
  tick(299);
  tick(1);
  EXPECT_EQ(read("MainMenuPanelDy", "Entries/0/TimeText"), "It is there");
  // The second number tells whether a boss is beaten. With the glacier at 1 and the crater at 0
  // one is still there, so the entry keeps its text until the crater's result comes.
  receive(msg::GS2U_GetBossWorldInfoResult{.m_info = {{crater, 0, 61}, {glacier, 1, 92}}});
  tick(1);
  EXPECT_EQ(read("MainMenuPanelDy", "Entries/0/TimeText"), "It is there");
  receive(msg::GS2U_BossWorldResult{.m_map_id = crater});
  tick(1);
  EXPECT_EQ(read("MainMenuPanelDy", "Entries/0/TimeText"), "Beaten");
  // The ticks now add up to more than 600 seconds after the opening, and the entry has gone by
  // then.
  tick(597);
  tick(1);
  EXPECT_FALSE(sees("MainMenuPanelDy", "World boss"));
}

TEST_F(WorldBosses, OneIsChosenAndEntered) {
  openWorldBosses(0);
  tick();
  EXPECT_EQ(column("TheOmenMainPanel", "WorldBosses/Maps", "State"), "|");
  receive(msg::GS2U_GetBossWorldInfoResult{.m_gets = {3, 2}, .m_info = {{crater, 0, 61}, {glacier, 1, 92}}});
  EXPECT_EQ(column("TheOmenMainPanel", "WorldBosses/Maps", "Level"), "Level 61|Level 92");
  EXPECT_EQ(column("TheOmenMainPanel", "WorldBosses/Maps", "State"), "It is there|Beaten");
  EXPECT_EQ(read("TheOmenMainPanel", "WorldBosses/Left"), "Rewards left: 3");
  forgetSent();
  press("TheOmenMainPanel", "WorldBosses/Btn_Enter");
  EXPECT_EQ(sent<msg::U2GS_EnterBossWorld>().m_map_id, crater);
  // Row 1 is the glacier, whose NeedLevel 90 is above the player's 80, so the refusal comes
  // without a request.
  press("TheOmenMainPanel", "WorldBosses/Maps/1");
  press("TheOmenMainPanel", "WorldBosses/Btn_Enter");
  EXPECT_TRUE(sentNothing());
  EXPECT_EQ(floatTexts(), "You need level 90.");
}

TEST_F(WorldBosses, TheRankingShowsAlsoWhenItCameFirst) {
  receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = crater});
  receive(ranks());
  tick(1);
  EXPECT_EQ(column("NewWorldBossRankPanel", "Ranks/List", "Name"), "Tom|Mira");
  EXPECT_EQ(read("NewWorldBossRankPanel", self), "100");
  EXPECT_FALSE(sees("NewWorldBossRankPanel", "Dead"));

  receive(msg::GS2U_helpState{1});
  receive(msg::GS2U_helpState{0});
  EXPECT_EQ(read("NewWorldBossRankPanel", self), "0") << "whoever came to help starts anew";
  auto dead = ranks();
  dead.m_is_dead = 1;
  // 3585 seconds are 59:45, yet 01:00:00 is expected: the time is told rounded up.
  dead.m_refresh_time = int64_t(timer::time()) + 3585;
  receive(dead);
  EXPECT_EQ(read("NewWorldBossRankPanel", "Dead"), "It is back in 01:00:00.");
  enter(glacier);
  EXPECT_EQ(column("NewWorldBossRankPanel", "Ranks/List", "Name"), "");
}

TEST_F(WorldBosses, TheRewardIsTakenAgainAndLeadsOut) {
  enter(crater);
  const msg::GS2U_BossWorldResult end{
      .m_gets = {2, 1},
      .m_map_id = crater,
      .m_rank_list = ranks().m_rank_list,
      .m_my_rank = 2,
      .m_itemList = {{30001, 4}}};
  receive(end);
  tick();
  EXPECT_EQ(read("NewWorldBossRewardPanel", "Quick/Left"), "Quick rewards left: 1");
  press("NewWorldBossRewardPanel", "Btn_Quick");
  EXPECT_EQ(sent<msg::U2GS_quick_award>().m_dungeonID, crater);
  // The result left 2 rewards and 1 quick one. Using the quick one lowers both, to 1 and 0.
  receive(msg::GS2U_quick_award_ret{.m_enter_times = 1});
  EXPECT_EQ(runs(ofWorldBosses).left, 1);
  EXPECT_EQ(runs(ofPersonalBosses).left, 0) << "it counts for the world's";
  EXPECT_EQ(read("NewWorldBossRewardPanel", "Quick/Left"), "Quick rewards left: 0");
  press("NewWorldBossRewardPanel", "Btn_Quick");
  EXPECT_TRUE(sentNothing());
  tick(3);
  EXPECT_TRUE(sentNothing()) << "only a personal boss's map is left then";

  press("NewWorldBossRewardPanel", "Btn_Exit");
  sent<msg::U2GS_RequestEnterMap>();
  receive(msg::GS2U_RequestEnterMapResult{.m_result = 103026});
  EXPECT_TRUE(isOpen("NewWorldBossRewardPanel"));
  // 60 is the fixture's Common_QuitTime: after the refusal the exit is asked for once more without
  // a press.
  tick(60);
  sent<msg::U2GS_RequestEnterMap>();
  enter(city);
  EXPECT_FALSE(isOpen("NewWorldBossRewardPanel"));
}

TEST_F(WorldBosses, ABossThatNobodyHurtsRecovers) {
  // Tells whether a notice of a hurt that lies this many seconds back makes a text float. The
  // first floatTexts empties what entering left. A negative number lies in the future, and the
  // glacier has an empty AutoHP, so neither of these says anything.
  const auto told = [&](int64_t map, int64_t ago) {
    enter(map);
    floatTexts();
    receive(msg::GS2U_BossWorldHurtNotice{int64_t(timer::time()) - ago});
    return !floatTexts().empty();
  };
  EXPECT_TRUE(told(crater, 3));
  EXPECT_FALSE(told(crater, -3));
  EXPECT_FALSE(told(glacier, 3));
}

}  // namespace
