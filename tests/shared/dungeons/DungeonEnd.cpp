/*
 * Plays the ends of dungeon fights: the server sends a settlement, the host plays the end of the
 * fight, and a panel shows the result. The tests change the order of these events, let the
 * connection break in between, or move the player to another map before the result was shown. Time
 * passes only through tick, so each wait is a number of game seconds. What the game asked of the
 * host is read from a log of requests, which keeps old entries until a test clears it.
 */
#include <algorithm>

#include "core/Module.h"
#include "features/trials/tower/DragonTowerManager.h"
#include "headless/GameStates.h"
#include "schema/DragonTowerManager.h"
#include "schema/DungeonManager.h"
#include "schema/GameMessageManager.h"
#include "schema/StoryDungeonManager.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/dungeons/MapRule.h"
#include "shared/dungeons/StageNews.h"
#include "shared/screens/SharedScreens.h"
#include "tests/Game.h"

namespace {

// Starts each test inside dungeon 5001. FBInit has to run before enter, because it is what makes
// the game listen for the results of entering a map.
struct Settling : Game {
  Settling() {
    table("Mapsetting", "ID MapAi Type\n2000000 999 0\n5001 1 1\n5002 1 1\n5009 77 1");
    table("DungeonBaseNew", "ID Type Oder\n5001 1 [1,1,1]\n5002 1 [1,2,0]");
    headless::start();
    callFeature("FBManager.FBInit");
    enter(5001);
  }
  // m_result stays 0, which means that the player was let in.
  void enter(int64_t mapId) {
    receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = mapId});
    tick();
  }
  void hostEnds() { callFeature("FBInfo.Settlement", {1}); }
  bool hostWasAsked(std::string_view what) {
    return std::ranges::count(headless::scene().hostRequests, what) > 0;
  }
  // The game gives the connection up by asking the host for SetHeartBeatOutTime. The log isn't
  // cleared in between, so a false here covers the whole test so far.
  bool connectionGivenUp() { return hostWasAsked("SetHeartBeatOutTime"); }
  const msg::GS2U_CopyMapSettleAccounts won{.m_dungeonType = 1, .m_dungeonID = 5001, .m_isWin = 1};
};

TEST_F(Settling, AVictoryShowsOnceTheHostHasPlayedTheEnd) {
  receive(won);
  EXPECT_FALSE(isOpen("FBSuccessPanels"));
  tick(5);
  EXPECT_TRUE(isOpen("FBSuccessPanels"));
  // The panel is already open. A repeated end from the host must not start another wait for a
  // settlement, which would run out within the 9 seconds below.
  hostEnds();
  tick(9);
  EXPECT_FALSE(connectionGivenUp()) << "the host has only said it once more";
  press("FBSuccessPanels", "Btn_Quit");
  // Map 0 in the request means leaving the dungeon.
  EXPECT_EQ(sent<msg::U2GS_RequestEnterMap>().m_mapDataID, 0);
}

TEST_F(Settling, SoDoOtherDungeonsThatTheHostEnds) {
  for (int64_t type : {2, 6, 8, 17})
    for (int64_t isWin : {0, 1}) {
      // Losses are played on 5002 and wins on 5001, so every round enters another map than the one
      // before and starts without an old result.
      enter(isWin ? 5001 : 5002);
      headless::scene().hostRequests.clear();
      receive(msg::GS2U_CopyMapSettleAccounts{.m_dungeonType = type, .m_dungeonID = 5001, .m_isWin = isWin});
      // Only a defeat closes the battle screen at once. The panel itself waits in both cases: it
      // isn't there after one tick, but it is after 5 more seconds.
      EXPECT_EQ(hostWasAsked("CloseBattleUI"), !isWin) << type;
      tick();
      EXPECT_FALSE(isOpen("FBSuccessPanels") || isOpen("FBFailBG")) << type;
      tick(5);
      EXPECT_TRUE(isOpen(isWin ? "FBSuccessPanels" : "FBFailBG")) << type;
    }
}

TEST_F(Settling, ALostConnectionTakesNoEndAway) {
  // Enters the map the host is already on, with the host marked as reconnected, and leaves a few
  // frames for the result to be put back.
  auto loseConnection = [this] {
    headless::scene().reconnected = true;
    enter(headless::scene().mapId);
    for (int frame = 0; frame < 4; ++frame) tick();
  };
  receive(won);
  loseConnection();  // the host still plays the end of the fight
  EXPECT_TRUE(isOpen("FBSuccessPanels"));
  tick(5);
  loseConnection();
  EXPECT_TRUE(isOpen("FBSuccessBG"));
  press("FBSuccessPanels", "Btn_Quit");
  sent<msg::U2GS_RequestEnterMap>();
  tick(9);
  EXPECT_FALSE(connectionGivenUp()) << "the end was told";

  enter(5001);
  receive(msg::GS2U_CopyMapSettleAccounts{.m_dungeonType = 1, .m_dungeonID = 5001});
  loseConnection();
  EXPECT_TRUE(isOpen("FBFailBG"));
  // The main dungeons have a settlement message and a panel of their own, and these must survive a
  // lost connection in the same way.
  enter(5002);
  receive(msg::GS2U_MainCopyMapSettleAccounts{.m_dungeonType = 1, .m_dungeonID = 5002});
  tick(2);
  loseConnection();
  EXPECT_TRUE(isOpen("ChallengeNormalSettlePanel"));
  // A result that was closed counts as seen, so the next lost connection must not bring it back.
  CommonNotice::closeBattleResult();
  loseConnection();
  EXPECT_FALSE(isOpen("ChallengeNormalSettlePanel")) << "the assistant has closed it";
  receive(msg::GS2U_SecretSettleReason{.m_name = "Ash"});
  loseConnection();
  press("CommonCancel", "OK");
  sent<msg::U2GS_RequestEnterMap>();
}

// Here the host ends the fight before the settlement is there, which starts a wait. A settlement
// after 5 seconds is in time, forgetting the account ends the wait, and with neither of them the
// connection is given up within 9 seconds.
TEST_F(Settling, ASettlementThatComesLateSavesTheConnection) {
  hostEnds();
  tick(5);
  receive(won);
  tick(10);
  EXPECT_FALSE(connectionGivenUp());
  enter(5002);
  hostEnds();
  DungeonManager::forgetAccount();
  tick(9);
  EXPECT_FALSE(connectionGivenUp()) << "nobody waits for it any more";
  enter(5002);
  hostEnds();
  tick(9);
  EXPECT_TRUE(connectionGivenUp());
}

TEST_F(Settling, TheNextMapDoesNotShowTheResultOfTheLast) {
  receive(won);
  enter(5002);
  // The victory belonged to 5001. The host's end on 5002 must not show it, although it was never
  // shown before.
  hostEnds();
  EXPECT_FALSE(isOpen("FBSuccessPanels"));
  receive(won);
  enter(5001);
  enter(5002);
  // Together these waits last 12 seconds, longer than the 9 in which a missing settlement gives
  // the connection up. Leaving the map must have ended that wait.
  tick(3);
  tick(9);
  EXPECT_FALSE(connectionGivenUp()) << "the fight that was played to its end is left";
}

TEST_F(Settling, ADefeatShowsByItself) {
  receive(msg::GS2U_CopyMapSettleAccounts{.m_dungeonType = 1, .m_dungeonID = 5001});
  tick();
  // Following the link closes the panel. When the server then refuses to let the player go, the
  // panel has to return, or they would be stuck without a way out.
  press("FBFailBG", "Link1");
  EXPECT_FALSE(isOpen("FBFailBG"));
  receive(msg::GS2U_RequestEnterMapResult{.m_result = 9});
  tick();
  EXPECT_TRUE(isOpen("FBFailBG")) << "not let out of the dungeon";
  enter(5002);
  receive(msg::GS2U_MainCopyMapSettleAccounts{.m_dungeonType = 1, .m_dungeonID = 5002});
  EXPECT_FALSE(isOpen("ChallengeNormalSettlePanel"));
  tick(2.5);
  press("ChallengeNormalSettlePanel", "Btn_1");
  sent<msg::U2GS_RequestEnterMap>();
}

TEST_F(Settling, TheResultOfATeamComesAfterTheEndOfItsFight) {
  // Static, because the function in the rule captures nothing and can still reach it.
  static std::string before;
  // Nothing else uses this object: constructing it is what makes the rule known for maps with AI
  // 77. The function notes the host's latest request at the moment it runs, which shows that the
  // host was told of the win first.
  const MapRule rule{{.ais = {77}, .endedForTeam = [](const msg::GS2U_TeamCopyMapSettleAccounts&) {
                        before = headless::scene().hostRequests.empty()
                                     ? ""
                                     : headless::scene().hostRequests.back();
                      }}};
  receive(msg::GS2U_TeamCopyMapSettleAccounts{.m_dungeonType = 77, .m_isWin = 1, .m_settleType = 4});
  EXPECT_EQ(before, "CopyMapIsWin true 4");
}

TEST_F(Settling, AFloorOfTheTowerLeadsToTheNext) {
  constexpr const char* end = "ChallengeNormalSettlePanel";
  // Floor 5001 leads on to 5002, and the 0 of 5002 means that no floor follows.
  table("DungeonBaseNew", "ID Type OpenNext\n5001 24 [5002]\n5002 24 [0]");
  auto wins = [&](int64_t floor) {
    receive(msg::GS2U_CopyMapSettleAccounts{.m_dungeonType = 24, .m_dungeonID = floor, .m_isWin = 1});
  };
  wins(5001);
  EXPECT_FALSE(isOpen(end));
  tick(0.6);
  EXPECT_EQ(read(end, "Countdown"), "(You go on to the next floor in 10 s.)");
  press(end, "Btn_3");
  EXPECT_EQ(sent<msg::U2GS_EnterRuneTower>().m_dungeonID, 5002);
  receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = 5002});

  // With this switched on, a win sends the request for the next floor at once and no panel
  // appears.
  DragonTowerManager::setClimbsOn(true);
  wins(5001);
  EXPECT_EQ(sent<msg::U2GS_EnterRuneTower>().m_dungeonID, 5002);
  tick(1);
  EXPECT_FALSE(isOpen(end)) << "whoever climbs on isn't held up";

  // The server refuses to let the player onto the next floor.
  receive(msg::GS2U_RequestEnterMapResult{.m_result = 9});
  tick(1);
  // After a refusal the panel opens without its countdown, so the game doesn't ask for the next
  // floor again by itself.
  EXPECT_FALSE(sees(end, "Countdown"));
  press(end, "Btn_3");
  EXPECT_FALSE(isOpen(end));
  // A general error brings the panel back just as a refused entry does.
  receive(msg::GS2U_GenErrorNotify{9});
  tick(1);
  press(end, "Btn_1");
  sent<msg::U2GS_RequestEnterMap>();
  receive(msg::GS2U_RequestEnterMapResult{.m_result = 9});
  // Twice the 10 seconds of the countdown, enough to see that the panel stays.
  tick(20);
  EXPECT_TRUE(isOpen(end)) << "not even the city let them in";
  press(end, "Btn_1");
  // Once the player was let in, the panel is done with, and a later refusal must not open it
  // again.
  receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = 5001});
  receive(msg::GS2U_RequestEnterMapResult{.m_result = 9});  // refuses another request
  tick(1);
  EXPECT_FALSE(isOpen(end));
  // On the last floor there is nothing to go on to, so both the countdown and the button for it
  // are hidden.
  wins(5002);
  tick(0.6);
  EXPECT_TRUE(isOpen(end));
  EXPECT_FALSE(sees(end, "Countdown"));
  EXPECT_FALSE(sees(end, "Btn_3"));
}

TEST_F(Settling, ASecretDungeonTellsTheReasonInPlaceOfItsResult) {
  const msg::GS2U_CopyMapSettleAccounts lost{.m_dungeonType = 3, .m_dungeonID = 5001};
  // The reason comes first and takes the place of just one result. The second defeat shows its
  // usual panel again, so the reason must be used up by the first.
  receive(msg::GS2U_SecretSettleReason{"Ash"});
  receive(lost);
  tick();
  EXPECT_TRUE(isOpen("CommonCancel"));
  EXPECT_FALSE(isOpen("FBFailBG"));
  receive(lost);
  tick();
  EXPECT_TRUE(isOpen("FBFailBG"));
}

// Registered by being constructed, for maps with AI 77. Of the maps in the fixture that is 5009
// alone, which is why the news is hidden on 5001.
const StageNews hunt{77, [] { return std::string("5 more"); }};

TEST_F(Settling, AStageThatWasReachedOffersItsReward) {
  callFeature("CommonUI.OpenStageAwardPanel");
  tick();
  // The panel may open before any stage was reached; the button appears only when the server's
  // message arrives.
  EXPECT_FALSE(sees("StageAwardPanel", "Btn_Award"));
  receive(msg::GS2U_StageAwardNowStage{2});
  press("StageAwardPanel", "Btn_Award");
  EXPECT_EQ(sent<msg::U2GS_GetStageAward>().m_stage, 2);
  EXPECT_FALSE(sees("StageAwardPanel", "News"));
  enter(5009);
  callFeature("CommonUI.OpenStageAwardPanel");
  tick();
  receive(msg::GS2U_StageAwardNowStage{1});
  EXPECT_EQ(read("StageAwardPanel", "News"), "5 more");
}

}  // namespace
