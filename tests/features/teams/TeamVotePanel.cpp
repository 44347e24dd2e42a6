/*
 * Follows a vote on entering a team's map from the server's question to its end, and with it what
 * surrounds the vote: refused entries, couples' merged runs and the team tab beside the battle.
 * TeamScreens wraps the server's messages in short helpers; a test sets the team, lets a vote
 * begin, sends answers or changes the map, and then reads the panels. A message only takes effect
 * on screen after a tick, which is why most helpers end with one. The simulated loading time of
 * maps is global, so tests that change it put it back.
 */
#include "core/Module.h"
#include "features/couples/trial/CoupleTrialManager.h"
#include "features/teams/TeamManager.h"
#include "headless/EngineFlaws.h"
#include "headless/GameStates.h"
#include "headless/Screens.h"
#include "host/Screens.h"
#include "schema/DemonSquareManager.h"
#include "schema/DungeonHubManager.h"
#include "schema/DungeonManager.h"
#include "schema/GameMessageManager.h"
#include "shared/activities/ServerSwitchManager.h"
#include "shared/menu/MainMenuManager.h"
#include "shared/player/Currencies.h"
#include "tests/Game.h"

using namespace TeamManager;

namespace {

struct TeamScreens : InGame {
  static constexpr int64_t me = 1, rolf = 7, square = 2370001;

  // The base class gets this function so that it takes effect while InGame is being built; the
  // body of a derived constructor would run too late for that. A caller who passes another one
  // gives up the default map table.
  explicit TeamScreens(
      void (*give)() =
          [] { table("Mapsetting", "ID MapAi\n2000000 999\n3100001 110\n2370001 25\n2120001 27\n"); })
      : InGame(80, give) {}

  // An entry time other than 0 makes Rolf an assistant, whose agreement isn't waited for.
  void team(int64_t leader, int64_t entered = 0) {
    receive(msg::GS2U_CurrentTeamNofity{
        {.m_team_id = 5,
         .m_mapId = square,
         .m_team_leader = leader,
         .m_team_member = {
             {.m_id = me, .m_name = "Mira"}, {.m_id = rolf, .m_name = "Rolf", .m_enter_time = entered}}}});
  }
  void asks() {
    receive(msg::GS2U_syncEnterTeamMap{});
    tick();
  }
  // Leaves out the tick, so that an answer can also arrive before the vote's panel has loaded.
  void votes(int64_t player, int64_t agrees, int64_t runs = 1) {
    receive(msg::GS2U_syncReplyEnterTeamMap{.m_playerID = player, .m_agree = agrees, .m_mergeTimes = runs});
  }
  void enters(int64_t mapId) {
    receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = mapId});
    tick();
  }
};

TEST_F(TeamScreens, AMemberIsAskedAndSeesWhoAgrees) {
  team(rolf);
  receive(msg::GS2U_syncEnterTeamMap{});
  // Sent without a tick in between: the answer has to be kept and shown once the panel is there.
  // Rolf leads and stands first, hence the empty state after the "|".
  votes(rolf, 1, 3);  // the vote's screen is still loading
  tick();
  EXPECT_EQ(column("BaseTeamEnterMapPanel", "Members", "State"), "Runs merged: 3|");
  EXPECT_EQ(read("BaseTeamEnterMapPanel", "Time"), "00:30");
  tick(1);
  EXPECT_EQ(read("BaseTeamEnterMapPanel", "Time"), "00:29");
  press("BaseTeamEnterMapPanel", "Btn_Agree");
  EXPECT_EQ(sent<msg::U2GS_replyEnterTeamMap>().m_agree, 1);
  EXPECT_TRUE(sees("BaseTeamEnterMapPanel", "Btn_Agree")) << "the server hasn't heard it";
  // Only the server's echo of the player's own answer swaps the button for the "Agreed" mark.
  votes(me, 1);
  EXPECT_FALSE(sees("BaseTeamEnterMapPanel", "Btn_Agree"));
  EXPECT_TRUE(sees("BaseTeamEnterMapPanel", "Agreed"));

  asks();
  EXPECT_TRUE(sees("BaseTeamEnterMapPanel", "Btn_Agree")) << "another vote begins anew";
  EXPECT_EQ(read("BaseTeamEnterMapPanel", "Time"), "00:30");
  floatTexts();
  // One refusal ends the vote for the whole team.
  votes(rolf, 0);
  EXPECT_EQ(floatTexts(), "Rolf doesn't want to go.");
  tick();
  EXPECT_FALSE(isOpen("BaseTeamEnterMapPanel"));

  asks();
  for (int i = 0; i < 30; ++i) tick(1);
  EXPECT_FALSE(isOpen("BaseTeamEnterMapPanel")) << "time is up";
}

TEST_F(TeamScreens, AVoteThatComesWhileAMapLoadsIsHeldThere) {
  team(rolf);
  // The 30 s count from the server's question and not from the opening of the panel. A load of 10
  // s leaves 20 on the clock; one of 40 s outlasts the vote, so nothing opens.
  for (double seconds : {10.0, 40.0}) {
    headless::engineFlaws.mapSeconds = seconds;
    enters(2000000);
    asks();
    // The first tick ends the load, the second lets the panel open.
    tick(seconds);
    tick();
    EXPECT_EQ(isOpen("BaseTeamEnterMapPanel"), seconds < 30) << "else it is over";
    if (seconds < 30) {
      EXPECT_EQ(read("BaseTeamEnterMapPanel", "Time"), "00:20");
    }
  }
  headless::engineFlaws = {};
}

// If a vote begins while a map loads, and another map follows at once, it shows on that last one.
TEST_F(TeamScreens, AVoteWaitsWhereOneMapFollowsAnother) {
  headless::engineFlaws.mapSeconds = 10;
  // The second map is requested while the first still loads, and `meanwhile` acts during that
  // wait. Clearing the sent messages just before it makes sure that a later check finds only what
  // it caused.
  auto travels = [this](auto meanwhile) {
    team(rolf);
    enters(3100001);
    asks();
    enters(2000000);
    forgetSent();
    meanwhile();
    tick(10);
    tick();
    return isOpen("BaseTeamEnterMapPanel");
  };
  // A member's wish to lead leaves the waiting vote alone.
  EXPECT_TRUE(travels([this] { receive(msg::GS2U_TeamApplyLeaderNofity{rolf}); }));
  // Ends the vote that has just opened, so the next journey starts without one.
  votes(rolf, 0);
  EXPECT_FALSE(travels([this] { votes(rolf, 0); }));
  // Leaving the team drops a vote that is still waiting for its map, and the server gets a
  // refusal.
  EXPECT_FALSE(travels([this] { receive(msg::GS2U_TeamLeaveRet{}); }));
  EXPECT_EQ(sent<msg::U2GS_replyEnterTeamMap>().m_agree, 0) << "they are in no team any more";
  headless::engineFlaws = {};
}

TEST_F(TeamScreens, AVoteGoesOnWhereItsScreenHasGoneWithTheMap) {
  team(rolf);
  asks();
  auto isAskedOn = [this](int64_t map) {
    enters(map);
    tick(1);
    return isOpen("BaseTeamEnterMapPanel");
  };
  EXPECT_TRUE(isAskedOn(3100001));
  // The same map is entered again, this time as after a lost connection. The clock goes on: 30 s
  // less one second for each of the two entries is 28.
  headless::scene().reconnected = true;
  EXPECT_TRUE(isAskedOn(3100001)) << "the connection was lost";
  EXPECT_EQ(read("BaseTeamEnterMapPanel", "Time"), "00:28");
  // Arriving on the map that the vote was about settles it.
  EXPECT_FALSE(isAskedOn(square)) << "all have agreed";
  enters(2000000);
  asks();
  votes(me, 1);
  EXPECT_FALSE(isAskedOn(3100001)) << "they have agreed";
  asks();
  forgetSent();
  // Here the vote was already on screen. Leaving the team then sends no answer, unlike a vote that
  // is still held back by a loading map.
  receive(msg::GS2U_TeamLeaveRet{});
  tick(1);
  EXPECT_TRUE(sentNothing()) << "that of a team that they have left";
}

TEST_F(TeamScreens, WhoeverLeadsAgreesOnTheNextMapToo) {
  team(me);
  asks();
  tick(1);
  enters(2000000);
  tick(1);
  // The leader's agreement goes out about 2 s after the panel opens, and the new map's panel
  // starts that wait afresh. Whatever was sent earlier is dropped, so the answer below must come
  // from the second map.
  forgetSent();
  tick(2);
  EXPECT_EQ(sent<msg::U2GS_replyEnterTeamMap>().m_agree, 1);
  enters(3100001);
  tick(1);
  // No echo has come from the server; having sent the agreement is enough not to be asked again.
  EXPECT_FALSE(isOpen("BaseTeamEnterMapPanel")) << "they have agreed";
}

TEST_F(TeamScreens, WhatACoupleMergesIsAskedOnTheNextMap) {
  headless::engineFlaws.mapSeconds = 10;
  team(me);
  enters(3100001);
  // Arrives while the first map loads and must survive the change to the second, like a vote.
  receive(msg::GS2U_TeamMemberMergeTimes{.m_is_leader = true});
  enters(2000000);
  tick(10);
  tick();
  EXPECT_TRUE(isOpen("BaseTeamLoversMergePanel"));
  headless::engineFlaws = {};
}

struct TeamAtLogin : TeamScreens {
  // Set before the login, so that the very first map takes 5 s to load.
  TeamAtLogin() : TeamScreens([] { headless::engineFlaws.mapSeconds = 5; }) {}
  ~TeamAtLogin() override { headless::engineFlaws = {}; }
};
TEST_F(TeamAtLogin, AsksOnceTheFirstMapIsThere) {
  team(me);
  receive(msg::GS2U_TeamApplyLeaderNofity{rolf});
  team(rolf);
  asks();
  EXPECT_TRUE(sentNothing());
  tick(5);
  tick(1);
  // 5 s of loading and 1 s after it are gone from the 30.
  EXPECT_EQ(read("BaseTeamEnterMapPanel", "Time"), "00:24");
  EXPECT_EQ(read("NewConfirm", "Content"), "Rolf would like to lead the team.");
}

TEST_F(TeamScreens, WhoeverLeadsByThenCanStillAnswer) {
  team(rolf);
  asks();
  team(me);
  // Longer than the 2 s after which a leader agrees without a press. That was settled when the
  // vote opened under Rolf, so nothing is sent and the button keeps working.
  tick(3);
  EXPECT_TRUE(sentNothing());
  press("BaseTeamEnterMapPanel", "Btn_Agree");
  EXPECT_EQ(sent<msg::U2GS_replyEnterTeamMap>().m_agree, 1);
}

TEST_F(TeamScreens, AVoteThatComesToNothingLeavesThePlayerWhereTheyWere) {
  table("Teamgoal", "CopyID BOSSID Number System\n2370001 0 3 165");
  // Runs left and bound diamonds are what lets the question about merging come up when the player
  // agrees.
  receive(msg::GS2U_DungeonTeamExpInfo{.m_maxFightCount = 3});
  money(CurrencyType::boundDiamonds, 90);
  team(rolf);
  TeamMainPanel.Open({});
  ScriptCallHost::TryOpenUIScene("Map", 150);
  tick();
  asks();
  EXPECT_FALSE(isOpen("Map"));
  press("BaseTeamEnterMapPanel", "Btn_Agree");
  tick();
  EXPECT_TRUE(isOpen("NewConfirm")) << "shall runs be merged?";
  // Rolf's refusal has to close the question along with the vote beneath it, and then bring back
  // the map screen that the vote had put away.
  votes(rolf, 0);
  tick();
  EXPECT_FALSE(isOpen("NewConfirm"));
  EXPECT_TRUE(isOpen("Map"));
}

TEST_F(TeamScreens, TheLeaderAgreesByStarting) {
  team(me, 100);
  asks();
  EXPECT_TRUE(sees("BaseTeamEnterMapPanel", "Agreed"));
  EXPECT_FALSE(sees("BaseTeamEnterMapPanel", "Members/0/Waiting"));
  EXPECT_FALSE(sees("BaseTeamEnterMapPanel", "Members/1/Waiting")) << "assistants go wherever they must";
  EXPECT_TRUE(sentNothing());
  // The mark "Agreed" shows at once, but the message waits about 2 s.
  tick(2.1);
  EXPECT_EQ(sent<msg::U2GS_replyEnterTeamMap>().m_agree, 1);
  receive(msg::GS2U_TeamLeaveRet{});
  tick();
  EXPECT_FALSE(isOpen("BaseTeamEnterMapPanel"));
}

TEST_F(TeamScreens, WhoIsAloneOrCannotGoAnswersAtOnce) {
  // Links the kinds of map: from 2000000, kind 999, one may go to kind 25, which is the target's.
  // From 2120001, kind 27, only 21 is open, so the vote there is refused without a panel.
  table("BackmapNew", "ID GotoMapAI\n999 [25]\n27 [21]\n");
  asks();
  EXPECT_EQ(sent<msg::U2GS_replyEnterTeamMap>().m_agree, 0) << "there is no team any more";
  // A leader without other members has nobody to wait for and agrees without the delay.
  receive(msg::GS2U_CurrentTeamNofity{
      {.m_team_id = 5, .m_mapId = square, .m_team_leader = me, .m_team_member = {{.m_id = me}}}});
  asks();
  EXPECT_EQ(sent<msg::U2GS_replyEnterTeamMap>().m_agree, 1);
  team(rolf);
  enters(2120001);
  asks();
  EXPECT_EQ(sent<msg::U2GS_replyEnterTeamMap>().m_agree, 0);
  EXPECT_FALSE(isOpen("BaseTeamEnterMapPanel"));
}

TEST_F(TeamScreens, ARefusedEntryOffersHelpOnceInAWhile) {
  team(rolf);
  // Rolf's reason is listed twice but told once.
  const msg::GS2U_startEnterTeamMapResult refusal{
      .m_result = 1, .m_reason_list = {{2, "Rolf", rolf}, {4, "Mira", me}, {2, "Rolf", rolf}}};
  tick(31);
  floatTexts();
  receive(refusal);
  EXPECT_EQ(floatTexts(), "Rolf is too low.|Mira has no more runs today.");
  tick();
  press("NewConfirm", "Cancel");
  // Comes soon after the first refusal, so the reasons may be told but help isn't offered again.
  receive(refusal);
  tick();
  EXPECT_FALSE(isOpen("NewConfirm"));
}

TEST_F(TeamScreens, WhoeverLooksForMoreRunsComesBackToTheTeam) {
  table("Teamgoal", "CopyID BOSSID Number System\n2370001 0 3 165");
  team(rolf);
  TeamMainPanel.Open({});
  auto accepts = [this] {
    // Lets the pause between two offers pass; without it the second refusal would bring no
    // question to press.
    tick(31);
    receive(msg::GS2U_startEnterTeamMapResult{.m_result = 1, .m_reason_list = {{4, "Mira", me}}});
    tick();
    press("NewConfirm", "OK");
    tick();
  };
  accepts();
  EXPECT_TRUE(isOpen("BaseTeamPanel")) << "it isn't open yet";
  opens({165, 180});
  for (int64_t activity : {154, 58}) ServerSwitchManager::setSwitch(activity, true);
  accepts();
  EXPECT_FALSE(isOpen("BaseTeamPanel"));
  // The panel for more runs waits for these answers from the server.
  receive(msg::GS2U_ActiveExtendDungeonInfo{});
  receive(msg::GS2U_DungeonTeamExpInfo{.m_maxFightCount = 3});
  tick();
  // Stops here on failure, since going back would then act on some other screen.
  ASSERT_TRUE(isOpen("DemonSquarePanel"));
  back();
  tick();
  EXPECT_TRUE(isOpen("BaseTeamPanel"));
}

TEST_F(TeamScreens, CouplesHearThatTheirMergedRunsDiffer) {
  team(rolf);
  // One run means that nothing is merged and is shown as 0, while 3 is shown as it is.
  msg::GS2U_TeamMemberMergeTimes merged{
      .m_info = {{.m_name = "Mira", .m_merge_times = 1}, {.m_name = "Rolf", .m_merge_times = 3}}};
  receive(merged);
  tick();
  EXPECT_FALSE(isOpen("BaseTeamLoversMergePanel")) << "the member looks at neither team nor trial";
  merged.m_is_leader = true;
  receive(merged);
  tick();
  EXPECT_EQ(column("BaseTeamLoversMergePanel", "Players", "State"), "Runs merged: 0|Runs merged: 3");
  back();
  EXPECT_FALSE(isOpen("BaseTeamLoversMergePanel"));
  receive(merged);
  tick();
  press("BaseTeamLoversMergePanel", "Go in so");
  EXPECT_EQ(sent<msg::U2GS_TeamLeaderMergeReply>().m_op, 2);
  EXPECT_FALSE(isOpen("BaseTeamLoversMergePanel"));

  merged.m_is_leader = false;
  CoupleTrialManager::runs().merge = MergeableRuns::chosen;
  CoupleTrialManager::CoupleTrialPanel.Open({});
  // The trial's panel must be open before the message comes, because a member who looks at neither
  // team nor trial isn't shown the difference.
  tick();
  receive(merged);
  tick();
  press("BaseTeamLoversMergePanel", "Change mine");
  // Sending 1 takes back the member's own merging.
  EXPECT_EQ(sent<msg::U2GS_mergeFightCount>().m_mergeTimes, 1);
  EXPECT_FALSE(isOpen("BaseTeamLoversMergePanel"));
  EXPECT_FALSE(CoupleTrialManager::runs().merges());
  EXPECT_TRUE(isOpen("LoversDungeonPanel"));
}

TEST_F(TeamScreens, WhoIsNotToldOfTheTrialIsBackAtTheTeam) {
  team(rolf);
  TeamMainPanel.Open({});
  tick();
  receive(msg::GS2U_TeamMemberMergeTimes{.m_is_leader = true});
  tick();
  press("BaseTeamLoversMergePanel", "Change mine");
  EXPECT_FALSE(isOpen("BaseTeamPanel"));
  // The way to the trial has closed the team's panel. An error instead of the expected answer must
  // bring it back, or the player would be left with no screen.
  receive(msg::GS2U_GenErrorNotify{});
  tick();
  EXPECT_TRUE(isOpen("BaseTeamPanel"));
}

TEST_F(TeamScreens, BesideTheBattleStandsTheTeam) {
  EXPECT_FALSE(battleArea());
  enters(square);
  MainMenuManager::BattleTeamPanel.Open(false);
  EXPECT_TRUE(battleArea().isActive());
  auto isChosen = [](std::string_view tab) {
    return headless::findScreen("BattleScenceTeamPanel").child(str("panel/DetailPanel/", tab)).isOn();
  };
  EXPECT_TRUE(isChosen("Btn_Battle"));
  press("BattleScenceTeamPanel", "Btn_Team");
  tick();
  EXPECT_TRUE(teamArea().isActive());
  EXPECT_TRUE(isChosen("Btn_Team") && !isChosen("Btn_Battle"));
  EXPECT_TRUE(teamArea().hasChild("BaseTeamMainPanel"));
  // The first press chose the tab; pressing the chosen tab opens the full team panel.
  press("BattleScenceTeamPanel", "Btn_Team");
  tick();
  EXPECT_TRUE(isOpen("BaseTeamPanel"));

  back();
  press("BattleScenceTeamPanel", "openBtn");
  receive(msg::GS2U_GenErrorNotify{});
  tick();
  EXPECT_TRUE(teamArea().isActive()) << "it slides away first, whatever the server tells meanwhile";
  tick(1);
  EXPECT_FALSE(teamArea().isActive());
  callFeature("YanMoGuideManager.OpenBattlePanel");
  // Called twice to show that it opens the area and doesn't toggle it.
  callFeature("YanMoGuideManager.OpenBattlePanel");
  EXPECT_TRUE(teamArea().isActive());
  enters(2000000);
  EXPECT_FALSE(isOpen("BaseTeamMainPanel"));
  enters(square);
  MainMenuManager::BattleTeamPanel.Open(true);
  tick(1);
  EXPECT_FALSE(battleArea().isActive());
}

}  // namespace
