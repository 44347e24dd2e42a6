/*
 * Follows the player from map to map: which map counts as the current one, what is sent, shown or
 * thrown away on the way, and what outlasts a lost connection. The tests play the server by
 * receiving its messages, above all GS2U_RequestEnterMapResult, where an m_result of 0 lets the
 * player in and other codes refuse. Requests are then read back from what was sent or is still
 * under way, and from the host's log. Travel sets up small map tables by itself, while Fight
 * builds on InGame.
 */
#include "shared/dungeons/DungeonManager/DungeonManager.h"

#include <algorithm>

#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/timer.h"
#include "headless/Equipment.h"
#include "headless/GameStates.h"
#include "headless/Networker.h"
#include "host/GameStates.h"
#include "host/PlayerPrefs.h"
#include "host/Screens.h"
#include "schema/DungeonManager.h"
#include "schema/DungeonRequests.h"
#include "schema/PlayerInfo.h"
#include "schema/ServerValueManager.h"
#include "schema/SocialManager.h"
#include "schema/VipManager.h"
#include "shared/notices/PopupManager.h"
#include "tests/FakeFeature.h"
#include "tests/Game.h"

namespace {

using fakeFeatures::answer, fakeFeatures::asked, fakeFeatures::FakeFeature;

constexpr char path[] = "tests/features/travel";
// The fakes note each call in asked and return what answer holds. The number in the brackets
// matches the count of listed functions, and a test has to load the path with LoadScript before it
// uses them.
const FakeFeature<2> border(path, "StormDCManager", "GetBorderTypeByScript, MoveToBorderTransStormDC");
const FakeFeature<1> queue(path, "BattleFieldManager", "lineUpEnter");

struct Travel : Game {
  Travel() {
    callFeature("FBManager.FBInit");
    table("Mapsetting", "ID MapAi Type\n2000000 999 0\n5001 25 1\n5002 20 1\n5003 101 0");
    // Lists by AI where a player may go. From AI 25 only 999 and 25 are allowed, while the empty
    // list of the city sets no limit. AI 101 has no row on purpose of the last check in
    // SomeMapsMustBeLeftFirst.
    table("BackmapNew", "ID GotoMapAI\n999 []\n25 [999,25]");
  }
  void enter(int64_t mapId) { receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = mapId}); }
};

TEST_F(Travel, TheCurrentMapIsThatOfTheLastAcceptedEntry) {
  EXPECT_TRUE(DungeonManager::isMainCity());
  enter(5003);
  EXPECT_FALSE(DungeonManager::isMainCity());
  enter(5001);
  EXPECT_EQ(DungeonManager::map().ai, 25);
  // The refusal names the city, but the player stays on 5001 because only an accepted entry
  // changes the current map.
  receive(msg::GS2U_RequestEnterMapResult{.m_result = 1, .m_mapDataID = 2000000});
  EXPECT_EQ(DungeonManager::map().id, 5001);
}

TEST_F(Travel, WhatWaitsForTheArrivalGoesOutThenAndOnce) {
  // A waiting message can be given as a finished object or as a name with its values. Both stay
  // back until GS2U_EnterMapResult arrives, and a second arrival finds nothing left to send.
  callFeature("FBManager.AddDelaySendMessage", {Value::object(message::create("U2GS_GetSecretDungeonInfo"))});
  callFeature("FBManager.AddDelaySendMessage", {"U2GS_EnterSecretCopyMap", Value::Values{32}});
  EXPECT_TRUE(sentNothing());
  receive(msg::GS2U_EnterMapResult{.m_result = 1});
  sent<msg::U2GS_GetSecretDungeonInfo>();
  EXPECT_EQ(sent<msg::U2GS_EnterSecretCopyMap>().m_secretID, 32);
  receive(msg::GS2U_EnterMapResult{});
  EXPECT_TRUE(sentNothing());
}

TEST_F(Travel, NobodyEntersAMapAfterTheLogout) {
  // Drops the subscriptions, so the entry below goes unheard until FBInit subscribes again.
  callFeature("MsgManager.releaseGlobalMsg");
  enter(5003);
  EXPECT_TRUE(DungeonManager::isMainCity());
  callFeature("FBManager.FBInit");  // the host calls it at the next login
  enter(5003);
  EXPECT_FALSE(DungeonManager::isMainCity());
}

TEST_F(Travel, OnlyAnotherMapThrowsAwayWhatWaitsToShow) {
  enter(5001);
  int64_t shown = 0;
  auto show = [&] {
    ++shown;
    PopupManager::makeOthersWaitBehind(ScriptCallHost::TryOpenUIScene("Popup", 100));
  };
  // The first popup opens at once and makes the other two wait. After the refusal openNext still
  // finds the second, so shown is 2; entering 5002 drops the third, and shown stays 2.
  for (int64_t i = 0; i < 3; ++i) PopupManager::openInTurn(show);
  receive(msg::GS2U_RequestEnterMapResult{.m_result = 1, .m_mapDataID = 5002});
  PopupManager::openNext();
  EXPECT_EQ(shown, 2);
  enter(5002);
  PopupManager::openNext();
  EXPECT_EQ(shown, 2);
}

TEST_F(Travel, SomeMapsMustBeLeftFirst) {
  EXPECT_TRUE(DungeonManager::canEnterMapOrSays(5002));
  enter(5001);
  EXPECT_TRUE(DungeonManager::canEnterMapOrSays(999));
  EXPECT_TRUE(DungeonManager::canEnterMapOrSays(5001));
  // canEnterMap answers without a message, and the empty float texts prove it. canEnterMapOrSays
  // gives the same answer but tells the player why.
  EXPECT_FALSE(DungeonManager::canEnterMap(5003));
  EXPECT_EQ(floatTexts(), "");
  EXPECT_FALSE(DungeonManager::canEnterMapOrSays(5002));
  EXPECT_EQ(floatTexts(), "You are on a date. Leave it first.");
  enter(5003);
  EXPECT_TRUE(DungeonManager::canEnterMapOrSays(5001)) << "a map without a row follows the city's";
}

// Holds a value for as long as the player is on one map. Arriving on another map or forgetting the
// account empties it; a refused entry doesn't, nor does the GS2U_EnterMapResult that follows for
// the same map.
MapState<std::string> ofTheMap;
TEST_F(Travel, WhatBelongsToAMapEndsWithIt) {
  enter(5001);
  *ofTheMap = "a fight";
  receive(msg::GS2U_RequestEnterMapResult{.m_result = 1, .m_mapDataID = 5002});
  EXPECT_EQ(*ofTheMap, "a fight") << "the player stays";
  enter(5002);
  EXPECT_EQ(*ofTheMap, "");
  *ofTheMap = "news";
  receive(msg::GS2U_EnterMapResult{.m_mapDataID = 5002});
  EXPECT_EQ(*ofTheMap, "news") << "it came while the map was loading";
  DungeonManager::forgetAccount();
  EXPECT_EQ(*ofTheMap, "");
}

// Compares whole requests with their arguments. Tests that can't know the exact seconds look for
// the beginning of a request instead.
bool hostWasAsked(std::string_view what) {
  const auto& all = headless::scene().hostRequests;
  return std::find(all.begin(), all.end(), what) != all.end();
}

struct Fight : InGame {
  Fight() : InGame(80, [] { table("globalSetup", "ID Param\nVipExpAdd 30"); }) {}
  void enter(int64_t mapId) {
    receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = mapId});
    tick();
  }
};

TEST_F(Fight, TheStartOfAFightIsAnnouncedAnewAndNeverOnTheNextMap) {
  enter(2370001);
  auto startsIn = [&](int64_t seconds) {
    receive(msg::GS2U_dungeons_map_state{1, static_cast<int64_t>(timer::time()) + seconds});
  };
  // The later announcement replaces the earlier one. After 6 seconds the second start is 4 seconds
  // away, close enough for the countdown; by the first it would still be 24.
  startsIn(30);
  startsIn(10);
  tick(6);
  EXPECT_TRUE(std::any_of(
      headless::scene().hostRequests.begin(), headless::scene().hostRequests.end(),
      [](auto& what) { return what.starts_with("ShowStartCountDown"); }));
  startsIn(10);
  enter(2000000);
  tick();
  // The countdown from above is still in the log and has to go, or the last check would find it.
  // The 12 seconds then run past the start that was announced on the old map.
  headless::scene().hostRequests.clear();
  tick(12);
  EXPECT_TRUE(std::none_of(
      headless::scene().hostRequests.begin(), headless::scene().hostRequests.end(),
      [](auto& what) { return what.starts_with("ShowStartCountDown"); }));
}

TEST_F(Fight, ItsStartIsCountedDownAfterALostConnectionToo) {
  enter(2370001);
  receive(msg::GS2U_dungeons_map_state{1, static_cast<int64_t>(timer::time()) + 10});
  headless::loseConnection();
  enter(2370001);
  // The server doesn't announce the start again, so the game must have kept it. The countdown
  // begins with 5 seconds left, and 6 of the 10 have passed here.
  tick(6);
  EXPECT_TRUE(hostWasAsked("ShowStartCountDown 5.0"));
}

TEST_F(Travel, EachActivityAnnouncesItsStartInItsWay) {
  headless::start();
  GameStates::LoggedIn();
  // Each map has its own number as its AI, so the first column of the cases below selects the
  // activity directly.
  table("Mapsetting", "ID MapAi Type\n1 1 1\n12 12 1\n17 17 1\n25 25 1\n27 27 1\n32 32 1\n34 34 1");
  struct {
    int64_t map, ahead;
    std::string tip;
    double counts;  // the seconds left when the countdown appears; 0: it never does
  } const starts[] = {
      {1, 20, "", 20},
      {12, 20, "", 5},
      {17, 20, "", 0},
      {25, 30, "The fight begins in 30 s", 5},
      {27, 20, "The fight begins in 20 s", 0},
      {32, 4, "The fight begins in 4 s", 4},
      {34, 20, "The questions begin in 20 s", 7},
      {34, 6, "", 6},
      {25, -1, "", 0}};
  // The tip is expected right after the announcement, the countdown when the given seconds are
  // left. For AI 34 and a start in 20 seconds that means a tip now and a countdown at 7; with 6
  // seconds left there is no tip and the countdown begins at once.
  for (const auto& [map, ahead, tip, counts] : starts) {
    enter(map);
    tick();
    headless::scene().hostRequests.clear();
    const int64_t start = static_cast<int64_t>(timer::time()) + ahead;
    receive(msg::GS2U_dungeons_map_state{1, start});
    EXPECT_EQ(sees("CountDownTips", "Tip") ? read("CountDownTips", "Tip") : "", tip) << map;
    double counted = 0;
    // Moves on in quarters of a second until the countdown was asked for or the start has come. If
    // the start is already past, the loop doesn't run and counted stays 0.
    for (; !counted && timer::time() < double(start); tick(0.25)) {
      const auto& asked = headless::scene().hostRequests;
      if (std::ranges::any_of(asked, [](auto& what) { return what.starts_with("ShowStartCountDown"); }))
        counted = double(start) - timer::time();
    }
    EXPECT_NEAR(counted, counts, 1) << map << " " << ahead;
    // Only a countdown that had to wait begins at a fixed number. One that begins at once gets
    // whatever time is left, so just the rough check above applies to it.
    const bool isExact = counts && counts < double(ahead);
    EXPECT_TRUE(!isExact || hostWasAsked(str("ShowStartCountDown ", counts))) << map;
  }
}

TEST_F(Travel, AMapThatIsEnteredAgainAfterALostConnectionResumes) {
  enter(5001);
  receive(msg::GS2U_StageAwardNowStage{2});
  headless::loseConnection();
  // Being told the same map after a loss resumes it: the host is asked to go on and the stage is
  // kept. Another map begins with stage 0.
  enter(5001);
  EXPECT_TRUE(hostWasAsked("HeartResume"));
  EXPECT_EQ(DungeonManager::map().stage, 2);
  enter(5002);
  EXPECT_EQ(DungeonManager::map().stage, 0);
}

TEST_F(Travel, AnotherRunThatBeganWhileTheConnectionWasLostBeginsAnew) {
  const auto enterRun = [this](int64_t run) {
    receive(msg::GS2U_RequestEnterMapResult{.m_id = run, .m_mapDataID = 5001});
  };
  enterRun(7);
  // The map is 5001 in both rounds and only the run in m_id tells them apart. Run 7 is the one
  // from before the loss, so its state stays and the open request is made again. Run 8 is new:
  // state and map values are emptied, and the request counts as answered.
  for (const int64_t run : {7, 8}) {
    receive(msg::GS2U_dungeons_map_state{DungeonManager::Map::ended});
    *ofTheMap = "a fight";
    DungeonManager::enterOrLeaveMap(5001);
    headless::loseConnection();
    forgetSent();
    enterRun(run);
    const bool isSame = run == 7;
    EXPECT_EQ(DungeonManager::map().state == DungeonManager::Map::ended, isSame);
    EXPECT_EQ(*ofTheMap, isSame ? "a fight" : "");
    EXPECT_EQ(underWay<msg::U2GS_RequestEnterMap>().has_value(), isSame) << "nobody enters twice";
    // Answers the request that the first round leaves open, so that the second starts without one.
    enterRun(run);
  }
}

// After a lost connection the server tells on which map the player is. If that is another one than before,
// the request to enter a map that was still open counts as answered.
TEST_F(Travel, WhoeverWasLetInWhileTheConnectionWasLostHasArrived) {
  int ledBack = 0;
  const auto goes = [&] {
    // goOn runs its first function at once, which is why the request can be read straight away.
    // The second is kept for a player who doesn't get through, and ledBack counts its calls. The
    // connection breaks while the request is still open.
    DungeonManager::goOn([] { DungeonManager::enterOrLeaveMap(5002); }, [&] { ++ledBack; });
    EXPECT_EQ(sent<msg::U2GS_RequestEnterMap>().m_mapDataID, 5002);
    headless::loseConnection();
  };
  enter(5001);
  goes();
  // The server still has the player on the old map, so the request never got through and is sent
  // again.
  enter(5001);
  EXPECT_EQ(sent<msg::U2GS_RequestEnterMap>().m_mapDataID, 5002) << "that was lost";
  enter(5002);
  enter(5001);
  goes();
  // Now the server names the map that was asked for. The request is fulfilled and must not be
  // repeated, and even 11 seconds later nobody may be led back.
  enter(5002);
  EXPECT_FALSE(underWay<msg::U2GS_RequestEnterMap>()) << "nor do they ask again";
  tick(11);
  EXPECT_EQ(ledBack, 0);

  goes();
  // A refusal tells nothing about having arrived, so the request for 5002 must go out once more.
  receive(msg::GS2U_RequestEnterMapResult{.m_result = 5, .m_mapDataID = 5001});
  EXPECT_EQ(sent<msg::U2GS_RequestEnterMap>().m_mapDataID, 5002) << "nobody was let in";
  enter(5001);

  goes();
  headless::net::setReady(false);
  // Asked while there is no connection. This later wish to leave replaces the open request for
  // 5002, so map 0 is what goes out once the server has told the map.
  DungeonManager::enterOrLeaveMap();
  headless::net::setReady(true);  // the connection is back, but the server hasn't told the map yet
  enter(5001);
  EXPECT_EQ(sent<msg::U2GS_RequestEnterMap>().m_mapDataID, 0) << "they want out all the same";
  EXPECT_TRUE(isUnderWay(msg::U2GS_RequestEnterMap{}));
}

TEST_F(Travel, WhoeverIsTurnedAwayKeepsWhatTheyHad) {
  int ledBack = 0;
  const auto goes = [&](int64_t map) {
    DungeonManager::goOn([=] { send(msg::U2GS_EnterSecretCopyMap{map}); }, [&] { ++ledBack; });
  };
  goes(1);
  // The same request again leaves ledBack at 0. Only the request for something else ends the first
  // attempt, and its way back runs once.
  goes(1);
  EXPECT_EQ(ledBack, 0);
  goes(2);
  EXPECT_EQ(ledBack, 1);
}

TEST_F(Fight, ANewPlayerIsShownTheGameOnce) {
  table(
      "Character_Create",
      "ID Career Show_EquipBorn Strengthen\n1 1004 [] 9\n2 1004 [70,71] 9\n3 1004 [72] 9");
  // Sets the mark anew before each entry, so the second call also shows that the mark alone
  // doesn't bring the show back.
  const auto comes = [&] {
    DungeonManager::marks().showsGameFirst = true;
    enter(2370001);
  };
  comes();
  // The server let the player onto 2370001, but the game shows 2000999 first and treats it as the
  // main city. The equipment worn there is that of row 2 in the table above.
  EXPECT_EQ(DungeonManager::map().id, 2000999);
  EXPECT_EQ(DungeonManager::map().ai, 25);
  EXPECT_TRUE(DungeonManager::isMainCity());
  EXPECT_EQ(headless::equipment().worn, (std::set<int64_t>{70, 71}));
  tick(1);
  // Each refusal is followed by another request within 4 seconds, so a player can't be left behind
  // in the show.
  for (int twice : {1, 2}) {
    EXPECT_TRUE(isUnderWay(msg::U2GS_RequestEnterMap{})) << "they are led out, time " << twice;
    receive(msg::GS2U_RequestEnterMapResult{.m_result = 5});
    tick(4);
  }
  EXPECT_EQ(PlayerPrefs::GetString("EnterGuideMap"), "1");

  headless::loseConnection();
  // The server names the real map after the loss, yet the show must go on instead of being cut
  // short.
  enter(2370001);
  EXPECT_EQ(DungeonManager::map().id, 2000999) << "they go on watching";
  comes();
  EXPECT_EQ(DungeonManager::map().id, 2370001);
}

TEST_F(Travel, TheBorderOfAnotherServerIsLeftThroughItsGate) {
  LoadScript(path);
  fakeFeatures::forget();
  // With 2 as the type of the border, leaving goes through the gate and sends no request. With 1
  // the usual request for the map is sent.
  answer = 2;
  DungeonManager::enterOrLeaveMap();
  EXPECT_EQ(asked, "GetBorderTypeByScript\nMoveToBorderTransStormDC\n");
  EXPECT_TRUE(sentNothing());
  answer = 1;
  DungeonManager::enterOrLeaveMap(5001);
  EXPECT_EQ(sent<msg::U2GS_RequestEnterMap>().m_mapDataID, 5001);
}

TEST_F(Travel, WhoeverIsRefusedReadsWhyOrQueues) {
  LoadScript(path);
  table("Mapsetting", "ID MapAi\n5001 1\n6103 103\n6107 107");
  table("ErrorMessage", "ID ErrorString\n103026 full\n103029 crowded\n144226 moved\n103016 tired\n7 closed");
  // What happens depends on the code and on the AI of the map. Code 103029 queues for AI 103 with
  // the number of the map but is only told for AI 1; code 103026 queues for AI 107 with -1 and is
  // told for AI 103. Rows that leave queues out expect no call.
  struct {
    int64_t code, map;
    std::string_view told, queues = "";
  } const refusals[] = {
      {103029, 6103, "", "lineUpEnter 6103\n"},
      {103029, 5001, "crowded"},
      {103026, 6107, "", "lineUpEnter -1\n"},
      {103026, 6103, "full"},
      {7, 5001, "closed"},
      {144226, 5001, "moved"},
      {144226, 6103, "moved"},
      {103016, 5001, ""}};
  for (const auto& [code, map, told, queues] : refusals) {
    fakeFeatures::forget();
    receive(msg::GS2U_RequestEnterMapResult{.m_result = code, .m_mapDataID = map});
    EXPECT_EQ(floatTexts(), told) << code << " at " << map;
    EXPECT_EQ(asked, queues) << code << " at " << map;
    // Nobody was ever let in, so the current map keeps its initial 0.
    EXPECT_EQ(DungeonManager::map().id, 0);
  }
  sent<msg::U2GS_BattlefieldPanelInfo>();
  EXPECT_TRUE(sentNothing());
  EXPECT_TRUE(isOpen("ConfirmUI")) << "who is tired can buy strength";
}

TEST_F(Fight, TellsWhatVipAddsToExperience) {
  // The values are hundredths of a percent: 500 is 5% and 2000 is 20%.
  table("vipFun", "ID VIP0 VIP3 VIP4 VIP5\n7 0 0 0 2000\n8 0 500 600 700\n9 0 0 0 0");
  receive(msg::PlayerBaseInfo{.m_id = 1, .m_level = 30});
  receive(msg::GS2U_VipInfoSync{.m_lv = 3, .m_expire_time = 1});
  auto text = [](int64_t function, bool isSettle) {
    return callFeature("FBProg.getVIPFBExpAddText", {function, isSettle}).text();
  };
  // VIP 3 gets nothing from function 7, so the text names the first level that does, VIP 5.
  // Function 8 gives VIP 3 its own 5%. Function 9 gives nothing at any level and has no text;
  // function 6 has no row, which is logged as well.
  EXPECT_EQ(text(7, false), "20% more experience from VIP 5 on");
  EXPECT_EQ(text(8, true), "As a VIP you got 5% more experience.");
  EXPECT_EQ(text(9, true), "");
  EXPECT_EQ(text(6, true), "");
  EXPECT_TRUE(logged("no VIP function 6"));
}

TEST_F(Fight, SecretDungeonsAreListedEnteredAndShared) {
  table("DungeonBaseNew", "ID DungeonName\n31 Crypt\n32 Well");
  callFeature("FBManager.U2GS_GetSecretDungeonInfo");
  sent<msg::U2GS_GetSecretDungeonInfo>();
  receive(msg::GS2U_GetSecretDungeonInfoResult{{{31, 2}, {32, 1}}});
  // The list doesn't keep the order of the message: 32 comes before 31. The paths below count by
  // this list, so entry 0 is the Well and entry 1 the Crypt.
  EXPECT_EQ(column("DemonMainPanelTop", "Dungeons", "Name"), "Well|Crypt");
  press("DemonMainPanelTop", "Dungeons/0/Btn_Enter");
  EXPECT_EQ(sent<msg::U2GS_EnterSecretCopyMap>().m_secretID, 32);

  receive(msg::GS2U_FriendsInfo{{{.m_playerID = 9, .m_playerName = "Ash"}}});
  press("DemonMainPanelTop", "Dungeons/1/Btn_Invite");
  press("FBFriendsPanel", "Ash");
  const auto invitation = sent<msg::U2GS_SecretInviteCopyMap>();
  EXPECT_EQ(invitation.m_secretID, 31);
  EXPECT_EQ(invitation.m_playerIDList, (List<int64_t>{9}));
  // A result other than 0 means that the invitation failed, and the friends stay open for another
  // try.
  receive(msg::GS2U_SecretInviteCopyMapResult{1});
  EXPECT_TRUE(isOpen("FBFriendsPanel"));
  receive(msg::GS2U_SecretInviteCopyMapResult{0});
  EXPECT_FALSE(isOpen("FBFriendsPanel"));
}

}  // namespace
