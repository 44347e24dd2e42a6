/*
 * Checks what follows a battle: a ranking, then the rewards, then the way out of the map, with one
 * leaving time shared by both panels. The fixture enters a battle map and opens the ranking with a
 * prepared result. The tests then press on, let time pass or reconnect, and look at the panels and
 * at the request to leave. Entering a map ends by forgetting what was sent, so later checks see
 * just the requests that the panels cause.
 */
#include "features/arenas/BattleEnd.h"

#include "core/timer.h"
#include "headless/GameStates.h"
#include "host/Screens.h"
#include "schema/DungeonManager.h"
#include "schema/WorldServer.h"
#include "shared/notices/NpcDialoguePanel.h"
#include "tests/Game.h"

namespace {

struct BattleIsOver : InGame {
  // Static because the base class gets it before this object is complete.
  static void maps() { table("Mapsetting", "ID MapAi\n2000000 999\n2110001 107\n"); }
  BattleIsOver() : InGame(80, maps) {
    enter(2110001);
    text("Barlogs_Desc2", "{0} s");
    text("AutoExport1287", "{0} first");
    text("AutoExport1288", "{0} won");
    text("AutoExport1051", "nobody won");
  }
  void enter(int64_t map) {
    receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = map});
    for (int frame = 0; frame < 4; ++frame) tick();  // the map's screens open in the next frames
    forgetSent();
  }
  void ends(msg::BattleEnd end) {
    // Mira has no rank and the list starts with the second place, so the tests can see the dash
    // and the sorting.
    end.m_myResultRank = {.m_playerName = "Mira", .m_score = 3};
    end.m_resultRankList = {
        {.m_rank = 2,
         .m_playerName = "Tom",
         .m_serverName = "12_Oakham",
         .m_power = 900,
         .m_killNum = 4,
         .m_score = 60},
        {.m_rank = 1,
         .m_playerName = "Ida",
         .m_serverName = "7_Dale",
         .m_power = 800,
         .m_killNum = 5,
         .m_score = 70}};
    BattleEndRankPanel.Open({.end = std::move(end), .leavesAt = timer::time() + 10});
    tick();
  }
};

TEST_F(BattleIsOver, TheRankingLeadsToTheRewardsAndOutOfTheMap) {
  // In this state names carry the number of their server, 7_Dale giving [7]Ida; without the
  // message the plain name shows.
  receive(msg::GS2U_WorldServerForeShowInfo{.m_state = 2});
  ends(
      {.m_firstPlayerName = "Ida",
       .m_firstServerName = "7_Dale",
       .m_coinList = {{.m_type = 3, .m_amount = 100}, {.m_type = 3, .m_amount = 200}},
       .m_itemList = {{.m_itemID = 20001, .m_count = 5}}});
  EXPECT_EQ(read("BattleEndRankPanel", "Winner"), "[7]Ida first");
  EXPECT_EQ(column("BattleEndRankPanel", "List", "Name"), "[7]Ida|[12]Tom");
  EXPECT_EQ(column("BattleEndRankPanel", "List", "Value3"), "70|60");
  EXPECT_EQ(read("BattleEndRankPanel", "Self/Rank"), "-");
  // Four of the ten seconds pass here, so the rewards start at 6 s, and the tick of 7 below goes
  // past the end.
  tick(4);
  press("BattleEndRankPanel", "Btn_Other");
  EXPECT_FALSE(isOpen("BattleEndRankPanel"));
  // The two entries of coin type 3 make one cell with 200, not 300.
  EXPECT_EQ(column("SettleAwardPanel", "Coins", "Num"), "200");
  EXPECT_EQ(read("SettleAwardPanel", "Time"), "6 s") << "the time goes on";
  EXPECT_TRUE(sentNothing());
  tick(7);
  EXPECT_EQ(sent<msg::U2GS_RequestEnterMap>().m_mapDataID, 0);
  enter(2000000);
  EXPECT_FALSE(isOpen("SettleAwardPanel"));
}

TEST_F(BattleIsOver, ALostConnectionLeavesTheRewardsAndTheWayOut) {
  ends({.m_coinList = {{.m_type = 3, .m_amount = 200}}});
  press("BattleEndRankPanel", "Btn_Other");
  tick(4);
  for (int times = 0; times < 2; ++times) {
    headless::scene().reconnected = true;
    enter(2110001);
    EXPECT_FALSE(isOpen("BattleEndRankPanel"));
    EXPECT_EQ(column("SettleAwardPanel", "Coins", "Num"), "200");
    EXPECT_EQ(read("SettleAwardPanel", "Time"), "6 s") << "the time goes on";
  }
  tick(7);
  sent<msg::U2GS_RequestEnterMap>();
  // Entering without the reconnect flag means a new battle, even on the same map, so the old
  // rewards must be gone.
  enter(2000000);
  enter(2110001);
  EXPECT_FALSE(isOpen("SettleAwardPanel")) << "in the next battle";
}

TEST_F(BattleIsOver, NothingElseShowsUntilThePlayerLeaves) {
  ScriptCallHost::TryOpenUIScene("Map", 1000, "");
  ends({});
  NpcDialoguePanel.Open({});
  tick();
  back();
  EXPECT_FALSE(isOpen("Map"));
  press("BattleEndRankPanel", "Btn_Other");
  EXPECT_FALSE(isOpen("Map"));
  EXPECT_TRUE(isOpen("SettleAwardPanel"));
}

TEST_F(BattleIsOver, WhoeverMayNotLeaveYetStaysAsLongAsTheyLike) {
  ends({.m_winnerPlayerID = 9, .m_winnerPlayerName = "Tom", .m_serverName = "12_Oakham"});
  tick(11);
  sent<msg::U2GS_RequestEnterMap>();
  receive(msg::GS2U_RequestEnterMapResult{.m_result = 1});
  floatTexts();
  // After the refusal the client doesn't repeat the request by itself; the button is what sends it
  // again.
  tick(60);
  EXPECT_TRUE(sentNothing()) << "its time is over";
  EXPECT_FALSE(sees("BattleEndRankPanel", "Time"));
  press("BattleEndRankPanel", "Btn_Quit");
  sent<msg::U2GS_RequestEnterMap>();
}

TEST_F(BattleIsOver, WhoeverWasAwayAtItsEndLeavesOnceTheyAreBack) {
  ends({});
  BattleEndRankPanel.Hide();
  tick(11);
  // Drops what was sent while the panel was hidden, so the request below comes from showing it
  // after its time.
  forgetSent();
  ScriptCallHost::TryShowUIScene(BattleEndRankPanel.name);
  tick();
  sent<msg::U2GS_RequestEnterMap>();
}

TEST_F(BattleIsOver, WhoeverSeesItOnlyAfterItsTimeIsLedOutAsWell) {
  BattleEndRankPanel.Open({.leavesAt = timer::time() - 5});
  tick();
  // The leaving time is already past, yet the request doesn't go out with the first frame but
  // within the next 1.1 seconds.
  EXPECT_TRUE(sentNothing());
  tick(1.1);
  sent<msg::U2GS_RequestEnterMap>();
}

TEST_F(BattleIsOver, WhoeverIsUnrankedHasTheirOwnHead) {
  BattleEndRankPanel.Open(
      {.end =
           {.m_myResultRank = {.m_playerName = "Mira"},
            .m_resultRankList = {{.m_playerName = "Tom", .m_headID = 1}, {.m_playerName = "Mira"}}},
       .leavesAt = timer::time() + 10});
  tick();
  // Neither of them has a rank, so they keep the order of the list.
  EXPECT_EQ(column("BattleEndRankPanel", "List", "Name"), "Tom|Mira");
  EXPECT_TRUE(sees("BattleEndRankPanel", "List/0/Head/HeadItem(Clone)/JobImage"));
  EXPECT_FALSE(sees("BattleEndRankPanel", "List/1/Head/HeadItem(Clone)/JobImage"));
  EXPECT_FALSE(sees("BattleEndRankPanel", "Self/Head/HeadItem(Clone)/JobImage"));
}

TEST_F(BattleIsOver, TheWinnerIsNamed) {
  ends({.m_winnerPlayerID = 9, .m_winnerPlayerName = "Tom", .m_serverName = "12_Oakham"});
  EXPECT_EQ(read("BattleEndRankPanel", "Winner"), "Tom won") << "there is one server";
  press("BattleEndRankPanel", "Btn_Quit");
  sent<msg::U2GS_RequestEnterMap>();
  ends({});
  EXPECT_EQ(read("BattleEndRankPanel", "Winner"), "nobody won");
}

}  // namespace
