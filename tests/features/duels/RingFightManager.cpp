/*
 * Drives the three-against-three ring without a graphical client: tests feed server messages in
 * with receive, press named buttons, let time pass with tick and compare texts and outgoing
 * messages. The fixture logs a player in over small tables, and open brings the room up from two
 * answers, the season's record and the room's list. The room and the season are state shared by
 * the code under test, so later steps in a test build on what earlier ones left there. Taking a
 * message with sent uses it up and throws if there is none, which makes a bare call to sent an
 * expectation too. floatTexts likewise hands out just the texts since its last call.
 */
#include "features/duels/RingFightManager.h"

#include "core/timer.h"
#include "features/chat/ChatManager/ChatManager.h"
#include "features/rankings/RankingManager.h"
#include "headless/Screens.h"
#include "schema/CrossServerHistoryPanel.h"
#include "schema/GameMessageManager.h"
#include "schema/ReturnToFightPanel.h"
#include "schema/ServerSwitchManager.h"
#include "schema/ServerValueManager.h"
#include "schema/TripleHeavenManager.h"
#include "schema/ViewPlayerManager.h"
#include "schema/WorldServer.h"
#include "shared/activities/TimedActivity.h"
#include "shared/start/SceneReports.h"
#include "tests/LoggedIn.h"
#include "tests/coverAndDetour.h"

namespace {

using namespace RingFightManager;

constexpr std::string_view panel = "CrossServerPanel", question = "NewConfirm";
constexpr int64_t me = 1, tom = 7, anna = 8, ring = 13, ground = 1310001;

// The tables have to be filled before logIn. Further fights are limited through a chain of rows:
// Fight3V3_IntTime names 31, SuitTime leads from 31 to 3054, and vipFun 3054 allows 2.
// ConsumptionTime prices the first at 40 and the second at 60, so both together cost 100. The
// final forgetSent drops what logging in sent, so that tests see their own messages alone.
struct Ring : LoggedIn {
  Ring() {
    table("Mapsetting", "ID MapAi Type BuffID\n2000000 999 0 []\n1310001 13 1 [9]\n");
    table(
        "globalSetup",
        "ID Param\nFight3V3_IntTime 31\nThereFightOpenday 9\nThreevs 301\nFightWinPointMany 20\n"
        "FightFailPointMany 5\n");
    table(
        "globalSetupText",
        "ID Param2\nFightConsTime [[0,0,2,50]]\nFightLConsTime [[0,0,0,0,50]]\nFight1V1_Score [[20,10,5]]\n");
    table("ConsumptionTime", "ID Step CostCurrType CostCurrCons\n31 1 0 40\n31 2 0 60\n");
    table("SuitTime", "ID MaxBuyTimeID\n31 3054\n");
    table("vipFun", "ID VIP0\n3054 2\n");
    table("FightBaseNew", "ID Name Photo Photo1 Param3\n1 Squire a 1 0\n2 Knight b 2 100\n");
    logIn();
    opens({105});
    forgetSent();
  }
  // Times are relative to the clock at the moment of the call, so a test that moves the clock has
  // to build a new record afterwards. The end is exactly 86400 seconds ahead, the edge at which
  // the remaining time is still shown. The score of 120 fits office 2, which starts at 100.
  static msg::GS2U_GetCroFightRingRet record(int64_t fights = 3) {
    const int64_t now = int64_t(timer::time());
    return {
        .m_season = 4,
        .m_seasonStartTime = now - 100,
        .m_seasonEndTime = now + 86400,
        .m_office = 2,
        .m_score = 120,
        .m_rank = 5,
        .m_fightCount = fights,
        .m_retrieveCount = 3};
  }
  // The player is added behind the others on purpose: the screen has to bring them to the front by
  // itself. The message replaces the whole list, so calling this again also changes members who
  // were there before, for example to drop a penalty. The tick lets the screen take the news in.
  void gathers(int64_t master, List<msg::RoomPlayer> others = {}) {
    others.push_back({.m_playerID = me, .m_playerName = "Mira", .m_battle_value = 52000});
    receive(msg::GS2U_RoomShortInfo{
        .m_mapAI = ring, .m_roomID = 9, .m_masterID = master, .m_playerList = std::move(others)});
    tick();
  }
  // The screen needs both answers, the record and the room, before it opens. What was sent on the
  // way is forgotten, so tests that care about the opening requests call openScreen themselves.
  void open(List<msg::RoomPlayer> others = {}) {
    openScreen();
    receive(record());
    gathers(me, std::move(others));
    forgetSent();
  }
  void answers(std::string_view button) {  // answers a question with that button
    tick();
    press(question, button);
  }
  // Reports state 2, which stands for ready: the ready button sends the same number, and 1 to take
  // it back.
  void isReady(List<int64_t> players) {
    msg::GS2U_RoomPlayerStateList news{.m_mapAI = ring};
    for (int64_t id : players) news.m_info_list.push_back({id, 2});
    receive(news);
  }
  // The room has three places and an empty one leaves an empty text, so two players read
  // "Mira|Tom|" and one alone "Mira||".
  std::string names() { return column(panel, "Players", "Player/Name"); }
};

TEST_F(Ring, TheRoomShowsThePlayerFirst) {
  bool isBack = false;
  openScreen([&] { isBack = true; });
  EXPECT_EQ(sent<msg::U2GS_GetCroFightRingInfo>().m_isInvite, 0);
  receive(record());
  EXPECT_FALSE(isOpen(panel)) << "it waits for the room";
  // The list arrives as Anna, Tom, Mira and has to be shown as Mira, Tom, Anna. Tom leads, so the
  // player gets no button to start.
  gathers(tom, {{.m_playerID = anna, .m_playerName = "Anna"}, {.m_playerID = tom, .m_playerName = "Tom"}});
  EXPECT_EQ(names(), "Mira|Tom|Anna");
  EXPECT_EQ(read(panel, "Standing/Office"), "Office: Knight");
  EXPECT_EQ(read(panel, "Fights"), "Fights left today: 3");
  EXPECT_TRUE(sees(panel, "Standing/Left")) << "exactly one day";
  EXPECT_FALSE(sees(panel, "Btn_Match")) << "only who leads starts";
  EXPECT_TRUE(sees(panel, "Buff/Icon"));
  EXPECT_TRUE(isScreenOpen());

  // Anna moves up from place 2 to place 1 when Tom goes, so the free place with its invite button
  // is now 2.
  receive(msg::GS2U_PlayerQuitRoom{.m_mapAI = ring, .m_playerID = tom});
  EXPECT_TRUE(sees(panel, "Players/2/Btn_Invite"));
  EXPECT_FALSE(sees(panel, "Players/1/Btn_Invite"));
  forgetSent();
  press(panel, "Btn_Quit");
  answers("Buttons/1");
  // Leaving first ends a possible search with state 0 and then quits the room, although no search
  // was running here.
  EXPECT_EQ(sent<msg::U2GS_ChangeCroFightRingMatchState>().m_state, 0);
  sent<msg::U2GS_QuitRoom>();
  EXPECT_FALSE(isOpen(panel) || isOpen("CrossServerBGPanel"));
  EXPECT_TRUE(isBack);
  EXPECT_FALSE(room.info());
}

TEST_F(Ring, ANewDayHasItsFights) {
  // One second before midnight, on both the server's time and the headless clock, so that they
  // agree. The tick of two seconds then crosses into the next day, which has to drop the season
  // and ask for it again.
  const double late = timer::time() + double(timer::secondsToMidnight()) - 1;
  timer::set_cur_ser_time(late);
  headless::clock::set(late);
  open();
  tick(2);
  EXPECT_FALSE(season()) << "yesterday's fights don't count";
  EXPECT_EQ(sent<msg::U2GS_GetCroFightRingInfo>().m_isInvite, 1);
  receive(record(5));
  EXPECT_EQ(read(panel, "Fights"), "Fights left today: 5");
}

TEST_F(Ring, WhoIsRefusedIsLedBackOnce) {
  int back = 0;
  openScreen([&] { ++back; });
  // The refusal comes while the screen still waits for its room. It has to run the callback and
  // forget it, or quitting a later room would lead back a second time.
  receive(msg::GS2U_GenErrorNotify{.m_errorCode = 1});
  floatTexts();
  EXPECT_EQ(back, 1);
  gathers(me);
  press(panel, "Btn_Quit");
  answers("Buttons/1");
  EXPECT_EQ(back, 1);
}

TEST_F(Ring, ALateAnswerOpensNothingOverWhatThePlayerDoes) {
  openScreen();
  // The answers come more than eleven seconds after the request, when the player has already
  // opened another screen. Together they would normally open the room, and here they must not.
  tick(11);
  floatTexts();
  RingFightHistoryPanel.Open(PastFights::ring);
  tick(1);
  receive(record());
  gathers(me);
  EXPECT_FALSE(isOpen(panel));
}

TEST_F(Ring, AnInvitationLeadsBackNowhere) {
  int back = 0;
  openScreen([&] { ++back; });
  gathers(me);
  // Hiding and showing the panel must keep the callback from openScreen: the quit that follows
  // still has to run it, once.
  RingFightPanel.Hide();
  ScriptCallHost::TryShowUIScene(panel);
  gathers(me);
  press(panel, "Btn_Quit");
  answers("Buttons/1");
  EXPECT_EQ(back, 1);
  // This room comes without openScreen, as after an invitation. The callback was used up by the
  // quit before, so the count stays at 1.
  gathers(tom, {{.m_playerID = tom, .m_playerName = "Tom"}});
  press(panel, "Btn_Quit");
  answers("Buttons/1");
  EXPECT_EQ(back, 1) << "an invitation led there";
}

// Gives -1 for a screen that isn't open, so a comparison also fails when the screen expected on
// top is missing.
int64_t layer(std::string_view name) {
  for (const auto& screen : headless::openScreens())
    if (screen.name == name) return screen.layer;
  return -1;
}

TEST_F(Ring, TheOthersAreLookedAtAndWrittenTo) {
  open({{.m_playerID = tom, .m_playerName = "Tom"}});
  press(panel, "Players/1/Player");
  EXPECT_EQ(sent<msg::U2GS_player_view>(), msg::U2GS_player_view{tom});
  receive(msg::GS2U_player_view{.m_player_id = tom, .m_name = "Tom"});
  tick();
  // The room's panel gives way while somebody is looked at and returns afterwards. Closing it
  // normally quits the room, so this way has to be told apart: nothing may be sent.
  EXPECT_FALSE(isOpen(panel));
  press("ViewPlayerMainPanel", "Btn_Quit");
  EXPECT_EQ(names(), "Mira|Tom|");
  EXPECT_TRUE(sentNothing()) << "who only looks at somebody stays in the room";
  press(panel, "Btn_Friends");
  EXPECT_GT(layer("Social_FriendsPanel"), layer(panel));
  EXPECT_TRUE(isOpen(panel)) << "who hides it leaves the room";
}

TEST_F(Ring, WhatTheChatOpensLiesAboveTheRoom) {
  open();
  ChatManager::openScreen();
  tick();
  press("Chat_MainPanel", "Btn_Horn");
  EXPECT_GT(layer("Chat_HornInput"), layer(panel));
  press("Chat_HornInput", "Btn_Quit");
  press("Chat_MainPanel", "Btn_Quick");
  press("Chat_QuickInputPanel", "Btn_Actions");
  EXPECT_GT(layer("EmojiChatPanel"), layer(panel));
}

TEST_F(Ring, WhoWasCalledAsksForTheSeasonAlone) {
  // The room arrives before any season is known. It is shown at once, without fights and office,
  // and the season is asked for with m_isInvite 1, where openScreen sends 0.
  gathers(tom, {{.m_playerID = tom, .m_playerName = "Tom"}});
  EXPECT_EQ(sent<msg::U2GS_GetCroFightRingInfo>().m_isInvite, 1);
  EXPECT_EQ(names(), "Mira|Tom|");
  EXPECT_FALSE(sees(panel, "Fights") || sees(panel, "Standing/Office"));
  receive(msg::GS2U_RoomStateChangeNotify{ring});
  tick();
  press("ConfirmUI", "Btn_Sure");
  EXPECT_EQ(sent<msg::U2GS_ChangeReadyState>().m_state, 2) << "nobody knows of fights that are over";
  isReady({me});
  EXPECT_EQ(read(panel, "Btn_Ready"), "Not yet");
  // The record fills in the office in the open panel and leaves the ready state alone: the next
  // press still takes it back with state 1.
  receive(record());
  EXPECT_EQ(read(panel, "Standing/Office"), "Office: Knight");
  press(panel, "Btn_Ready");
  EXPECT_EQ(sent<msg::U2GS_ChangeReadyState>().m_state, 1);
  receive(msg::GS2U_ChangeCroFightRingMatchStateRet{.m_state = 1});
  EXPECT_FALSE(sees(panel, "Btn_Ready")) << "others are being found";
}

TEST_F(Ring, ItsInvitationsComeFirst) {
  auto answers = [this](std::string_view text, std::string_view button) {
    tick(1);
    press("MainMenuPanelDy", "Somebody invites you");
    EXPECT_EQ(read("InviPanel", "Text"), text);
    press("InviPanel", button);
  };
  // The invitation to heaven arrives first, yet the ring's has to be answered first. The other one
  // must not get lost and follows after it.
  receive(msg::GS2U_ThreeHeavenInviteInfo{{.m_roomID = 5, .m_invitePlayerName = "Anna"}});
  receive(msg::GS2U_CroFightRingInviteInfo{{.m_roomID = 9, .m_invitePlayerName = "Tom"}});
  answers("calls you into the ring, three against three.", "Btn_Sure");
  EXPECT_EQ(sent<msg::U2GS_JoinRoom>().m_roomID, 9);
  answers("calls you to the trial of heaven.", "Btn_Cancel");
  // Entering a ring room by any way uses up a waiting invitation to the ring, so the menu must not
  // offer it any longer.
  receive(msg::GS2U_CroFightRingInviteInfo{{.m_roomID = 9}});
  receive(msg::GS2U_JoinRoomResult{.m_mapAI = ring});
  tick(1);
  EXPECT_FALSE(sees("MainMenuPanelDy", "Somebody invites you")) << "it was used";
}

TEST_F(Ring, WhoeverLeftAFightReadsHowLongTheyWait) {
  open();
  EXPECT_FALSE(sees(panel, "Penalty"));
  // Sent by hand because gathers gives the player no quit time. The time is a moment, not a
  // duration: 90 seconds ahead reads as 01:30.
  receive(msg::GS2U_RoomShortInfo{
      .m_mapAI = ring,
      .m_roomID = 9,
      .m_masterID = me,
      .m_playerList = {{.m_playerID = me, .m_croFightRingQuitTime = int64_t(timer::time()) + 90}}});
  tick();
  EXPECT_EQ(read(panel, "Penalty"), "You may fight again in 01:30.");
}

TEST_F(Ring, AllAreReadyBeforeTheyAreMatched) {
  const int64_t now = int64_t(timer::time());
  // Starting has its hurdles in order: first nobody may have a penalty, then all others must be
  // ready, and just then the search is requested. Each press here gets one hurdle further, and the
  // leader's own readiness is never reported.
  open({{.m_playerID = tom, .m_name = "Tom", .m_croFightRingQuitTime = now + 60}});
  press(panel, "Btn_Match");
  EXPECT_EQ(floatTexts(), "Tom left the last fight and has to wait.");
  gathers(me, {{.m_playerID = tom, .m_playerName = "Tom"}});
  press(panel, "Btn_Match");
  EXPECT_EQ(sent<msg::U2GS_RoomStateChange>().m_state, 1);
  EXPECT_EQ(floatTexts(), "Not all are ready. They are asked.");
  isReady({tom});
  press(panel, "Btn_Match");
  EXPECT_EQ(sent<msg::U2GS_ChangeCroFightRingMatchState>().m_state, 1);
  // The request is still unanswered, so a second press must not send it again. The refusal below
  // ends that waiting, names its reason and leaves the panel without a cancel button.
  press(panel, "Btn_Match");
  EXPECT_TRUE(sentNothing()) << "the server hasn't agreed yet";
  receive(msg::GS2U_ChangeCroFightRingMatchStateRet{.m_result = 161001, .m_state = 1});
  EXPECT_EQ(floatTexts(), "Somebody in the room can't fight yet.");
  EXPECT_FALSE(sees(panel, "Btn_Cancel"));

  receive(msg::GS2U_ChangeCroFightRingMatchStateRet{.m_state = 1});
  EXPECT_EQ(read(panel, "Guess"), "Expected wait: 01:00");
  // The guess is 01:00 at first. Once the wait has passed it, at 01:02, it has to grow to 02:00
  // and not stay behind.
  tick(61);
  EXPECT_EQ(read(panel, "Waited"), "You have waited 01:02.");
  EXPECT_EQ(read(panel, "Guess"), "Expected wait: 02:00");
  forgetSent();
  press(panel, "Players/2/Btn_Invite");
  EXPECT_EQ(floatTexts(), "You wait for others to fight: nobody can be invited now.");
  EXPECT_TRUE(sentNothing());
  unseen([&] { receive(msg::GS2U_ChangeCroFightRingMatchStateRet{}); });
  EXPECT_TRUE(sees(panel, "Btn_Match"));

  press(panel, "Btn_Match");
  forgetSent();
  // Entering the map closes the panel like leaving does, but state 0 must not be sent now, for it
  // would call off the search that has just succeeded.
  receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = ground});
  tick(1);
  EXPECT_FALSE(isOpen(panel));
  EXPECT_THROW(sent<msg::U2GS_ChangeCroFightRingMatchState>(), std::exception) << "they were found";
}

TEST_F(Ring, WhoeverLeavesWaitsNoLonger) {
  open();
  press(panel, "Btn_Match");
  sent<msg::U2GS_ChangeCroFightRingMatchState>();
  // Closed before the server answered the request to search. State 0 has to go out all the same,
  // because the server may already be searching, and it has to precede the quitting of the room.
  RingFightPanel.Close();
  EXPECT_EQ(sent<msg::U2GS_ChangeCroFightRingMatchState>().m_state, 0);
  sent<msg::U2GS_QuitRoom>();
  // The late consent finds no room any more. It must neither send a second cancellation nor leave
  // a search behind that the next room would show as waiting.
  receive(msg::GS2U_ChangeCroFightRingMatchStateRet{.m_state = 1});
  EXPECT_TRUE(sentNothing()) << "once";

  open();
  EXPECT_FALSE(sees(panel, "Waited"));
  // After a lost connection the old room can't be relied on, so the panel closes and the room is
  // quit.
  unseen([] { eventHub::emit(SceneReports::connectionResumed); });
  tick();
  EXPECT_FALSE(isOpen(panel));
  sent<msg::U2GS_QuitRoom>();

  open();
  // Being sent out while in unseen still has to quit the room, and the background screen must not
  // stay open without the panel that would close it.
  unseen([this] { receive(msg::GS2U_KickRoomPlayerResult{.m_mapAI = ring, .m_playerID = me}); });
  floatTexts();
  sent<msg::U2GS_QuitRoom>();
  EXPECT_FALSE(isOpen("CrossServerBGPanel")) << "nothing would close it";

  open();
  unseen([&] {
    receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = ground});
    tick();
    sent<msg::U2GS_QuitRoom>();
  });
  enter(city);

  open();
  // Hiding quits the room just as closing does. Showing the panel again therefore can't go on with
  // the old room and starts with a new request.
  RingFightPanel.Hide();
  sent<msg::U2GS_QuitRoom>();
  ScriptCallHost::TryShowUIScene(panel);
  sent<msg::U2GS_GetCroFightRingInfo>();  // asks for another room
  gathers(me);
  EXPECT_EQ(names(), "Mira||");
  // The list of friends lies open over the room when the player is sent out. It belongs to the
  // room and has to close with it.
  receive(msg::GS2U_GetCroFightRingInviteListRet{.m_friendList = {{.m_playerID = tom}}});
  forgetSent();
  receive(msg::GS2U_KickRoomPlayerResult{.m_mapAI = ring, .m_playerID = me});
  EXPECT_FALSE(isOpen("SquardInviteFriendsPanel"));
  EXPECT_EQ(floatTexts(), "You were sent out of the room.");
  sent<msg::U2GS_QuitRoom>();
  EXPECT_FALSE(room.info());
}

TEST_F(Ring, PlayersAreInvitedOnce) {
  open();
  press(panel, "Players/1/Btn_Invite");
  sent<msg::U2GS_GetCroFightRingInviteList>();
  receive(
      msg::GS2U_GetCroFightRingInviteListRet{.m_friendList = {{.m_playerID = tom}, {.m_playerID = anna}}});
  // The list is closed and asked for again, so two lists have been shown. If the first still
  // listened, the choice below would send two invitations or show its text twice.
  back();  // closes the list without choosing anybody
  press(panel, "Players/1/Btn_Invite");
  receive(
      msg::GS2U_GetCroFightRingInviteListRet{.m_friendList = {{.m_playerID = tom}, {.m_playerID = anna}}});
  // Rows count from 0, so this one is Anna.
  press("SquardInviteFriendsPanel", "Players/1");
  press("SquardInviteFriendsPanel", "Btn_Sure");
  EXPECT_EQ(sent<msg::U2GS_CroFightRingInvite>(), (msg::U2GS_CroFightRingInvite{0, {anna}}));
  EXPECT_EQ(floatTexts(), "They are asked.");
}

TEST_F(Ring, FurtherFightsAreCountedOnce) {
  open();
  money(0, 100);
  press(panel, "Btn_Add");
  tick();
  EXPECT_NE(read(question, "Content").find("40"), std::string::npos);
  answers("Buttons/1");
  EXPECT_EQ(
      sent<msg::U2GS_SpecMapBuyNumberOfChallenges>(),
      (msg::U2GS_SpecMapBuyNumberOfChallenges{.m_type = 1, .m_buyNumber = 1}));
  // A general refusal doesn't say what it refuses. The pending purchase must survive it, so that
  // the answer below still raises the fights from 3 to 4.
  receive(msg::GS2U_GenErrorNotify{});  // this refusal answers another request
  receive(msg::GS2U_SpecMapBuyNumberOfChallengesRet{.m_buyNumber = 1});
  EXPECT_EQ(read(panel, "Fights"), "Fights left today: 4");

  // The answer names no type, so it has to be matched with the last request: m_type 1 buys for the
  // ring, 3 for the duel. The first answer belongs to the duel and the second to no request at
  // all. Counting them here would make 8 of the 4 fights.
  send(msg::U2GS_SpecMapBuyNumberOfChallenges{.m_type = 3, .m_buyNumber = 2});
  receive(msg::GS2U_SpecMapBuyNumberOfChallengesRet{.m_buyNumber = 2});
  receive(msg::GS2U_SpecMapBuyNumberOfChallengesRet{.m_buyNumber = 2});
  EXPECT_EQ(season()->m_fightCount, 4) << "those were the duel's";
  EXPECT_EQ(season()->m_buyHistory, 1);

  tick(0.3);
  buyFights(1);
  // A refused purchase must not use up the day's limit. After it one more goes through, which
  // makes two bought, as many as vipFun allows, so the button then refuses.
  receive(msg::GS2U_SpecMapBuyNumberOfChallengesRet{.m_result = 5});
  buyFights(1);
  receive(msg::GS2U_SpecMapBuyNumberOfChallengesRet{.m_buyNumber = 1});
  floatTexts();
  press(panel, "Btn_Add");
  EXPECT_EQ(floatTexts(), "You can't buy more fights today.");
}

TEST_F(Ring, MissedFightsAreTakenBack) {
  open();
  money(11, 60);
  money(0, 40);
  press(panel, "Btn_FindBack");
  EXPECT_EQ(read("CrossBuyPanel", "Count"), "1");
  // Ten more than 1 is cut to 3, the number of missed fights in the record. One less leaves 2 to
  // pay for.
  press("CrossBuyPanel", "Btn_Add10");
  EXPECT_EQ(read("CrossBuyPanel", "Count"), "3");
  press("CrossBuyPanel", "Btn_Sub");
  press("CrossBuyPanel", "Btn_Sure");
  // The 60 of money 11 don't pay for two, and the 40 of money 0 aren't added to them. With 100 of
  // money 11 the same press goes through.
  EXPECT_EQ(floatTexts(), "You don't have that many diamonds.") << "bound ones don't count";
  money(11, 100);
  press("CrossBuyPanel", "Btn_Sure");
  EXPECT_EQ(sent<msg::U2GS_CrofightRingRetrieve>().m_retrieveCount, 2);
  // Two fights move from the missed to the open ones: 3 - 2 = 1 and 3 + 2 = 5. The history is
  // taken from the answer as it is. One missed fight is left, so the button stays.
  receive(msg::GS2U_CrofightRingRetrieveRet{.m_retrieveHistory = 6});
  EXPECT_FALSE(isOpen("CrossBuyPanel"));
  EXPECT_EQ(season()->m_retrieveCount, 1);
  EXPECT_EQ(season()->m_retrieveHistory, 6);
  EXPECT_EQ(season()->m_fightCount, 5);
  EXPECT_TRUE(sees(panel, "Btn_FindBack"));

  RingFightBuyPanel.Open(FurtherFights::bought);
  press("CrossBuyPanel", "Btn_Add");
  // Steps have their own prices: 40 for the first and 60 for the second.
  EXPECT_EQ(read("CrossBuyPanel", "Price"), "100");
  press("CrossBuyPanel", "Btn_Sure");
  EXPECT_EQ(sent<msg::U2GS_SpecMapBuyNumberOfChallenges>().m_buyNumber, 2);
  receive(msg::GS2U_SpecMapBuyNumberOfChallengesRet{.m_buyNumber = 2});
  EXPECT_FALSE(isOpen("CrossBuyPanel"));
  RingFightBuyPanel.Open(FurtherFights::bought);
  press("CrossBuyPanel", "Btn_Add10");
  forgetSent();
  press("CrossBuyPanel", "Btn_Sure");
  EXPECT_TRUE(sentNothing()) << "none is left to buy";
}

TEST_F(Ring, TasksKeepTheirPlacesWhileTheyAreClaimed) {
  // Row 4 differs in its ResetType and belongs to the endless list. Row 6 has an empty condition
  // and has to be skipped with a note in the log, without harm to the other rows.
  table(
      "FightTask",
      "ID CondPara ResetType OrderReward Award\n1 [[1,3,0]] 1 [[0,1,2]] [[2,0,1,301,1,4],[1,0,1,302,0,9]]\n"
      "2 [[4,3,2]] 1 [] []\n3 [[5,2,6]] 1 [] []\n4 [[1,9,0]] 3 [] []\n5 [[2,1,0]] 1 [] []\n6 [] 1 [] []\n");
  receive(msg::GS2U_VariantDataSet{});
  open();
  receive(msg::GS2U_CroFightRingAttainmentRed{});
  EXPECT_TRUE(tasksAreRed());
  press(panel, "Btn_Task");
  sent<msg::U2GS_GetCroFightRingAttainment>();
  // Task 3 is reached, 6 of 6, and comes first. Task 1 isn't in the answer and counts as begun,
  // task 2 isn't reached, and task 5 is already claimed and goes last. Id 77 has no row and is
  // left out.
  receive(
      msg::GS2U_CroFightRingAttainmentRet{{{6, 1}, {2, 3, 1, 0}, {3, 6, 0, 0}, {5, 0, 0, 1}, {77, 1, 1, 0}}});
  EXPECT_EQ(
      column("CrossServerTaskPanel", "List", "Text"),
      "Wins in office 2 or higher: 6|Fights: 3|Reach the office: Knight|Wins: 1");
  press("CrossServerTaskPanel", "List/0/Btn_Claim");
  EXPECT_EQ(sent<msg::U2GS_GainCroFightRingAttainment>().m_attainmentDataID, 3);
  receive(msg::GS2U_GainCroFightRingAttainmentRet{.m_result = 5, .m_attainmentDataID = 3});
  EXPECT_TRUE(tasksAreRed());
  // The mark goes out with the last task to claim, while the claimed row keeps its place at 0, so
  // that rows don't jump under the player's finger.
  receive(msg::GS2U_GainCroFightRingAttainmentRet{.m_attainmentDataID = 3});
  EXPECT_FALSE(tasksAreRed());
  EXPECT_TRUE(sees("CrossServerTaskPanel", "List/0/Claimed"));
  press("CrossServerTaskPanel", "Btn_Endless");
  EXPECT_EQ(column("CrossServerTaskPanel", "List", "Text"), "Fights: 9");
  floatTexts();

  // Row 2 asks for 3 and 2, compared as a pair: 3 with 1 falls short, 3 with 2 is enough, and 4 is
  // enough whatever the second value is.
  EXPECT_FALSE(isDone({.m_attainmentDataID = 2, .m_value = 3, .m_value2 = 1}));
  EXPECT_TRUE(isDone({.m_attainmentDataID = 2, .m_value = 3, .m_value2 = 2}));
  EXPECT_TRUE(isDone({.m_attainmentDataID = 2, .m_value = 4}));
  EXPECT_TRUE(logged("entry 0 of a list of 0")) << "a damaged row costs only itself";
}

TEST_F(Ring, ItsRankingListsThePlayerOnceTheyHaveAPlace) {
  receive(msg::GS2U_ActivityOpenList{{{36}}});
  constexpr int64_t day = 24 * 3600, merged = 7;
  // The merger lies twenty days back, beyond the tenth day, on which the ring opens for the first
  // time.
  receive(msg::GS2U_VariantDataSetAll{
      .m_variant_type = 3, .m_info_list = {{merged, int64_t(timer::time()) - 20 * day}}});
  forgetSent();
  RankingManager::openRanking(RankingManager::contests, RankingManager::ofRing);
  // The list stays empty until the player's own record arrives, and rank 5 in it then makes the
  // single row.
  EXPECT_TRUE(sees("RankingMainPanel", "Nobody"));
  sent<msg::U2GS_GetCroFightRingInfo>();
  receive(record());
  tick();
  EXPECT_EQ(column("RankingMainPanel", "List", "Rank"), "5");
  tick(double(timer::secondsToMidnight()));
  forgetSent();
  tick(11);
  sent<msg::U2GS_GetCroFightRingInfo>();  // the place of yesterday is forgotten
  press("RankingMainPanel", "Lists/btn_9");
  EXPECT_TRUE(sees("RankingMainPanel", "Nobody")) << "the ring isn't for all servers yet";
}

TEST_F(Ring, RewardsHaveBands) {
  // CondPara holds the first rank of a band, and the next row ends it: 2 and 4 give ranks 2 to 3,
  // and the last band is open. Rank 5 lies in 4 to 10, which is row 2 counted from 0.
  table(
      "FightRankNew",
      "ID CondPara OrderReward Award TitleID\n1 1 [] [] []\n2 2 [] [] []\n3 4 [] [] []\n4 11 [] [] []\n");
  open();
  press(panel, "Btn_Reward");
  tick();
  const std::string_view rewards = "CrossserverRewardPanel";
  EXPECT_EQ(column(rewards, "Places/List", "Range"), "Rank 1|Ranks 2 to 3|Ranks 4 to 10|From rank 11 on");
  EXPECT_TRUE(sees(rewards, "Places/List/2/Mine"));
  EXPECT_FALSE(sees(rewards, "Places/List/1/Mine"));
  press(rewards, "Btn_Offices");
  EXPECT_EQ(column(rewards, "Offices/List", "Emblem/Name"), "Knight|Squire");
  EXPECT_EQ(column(rewards, "Offices/List", "Range"), "From 100 points on|0 to 99 points");
  EXPECT_EQ(read(rewards, "Own/Standing"), "Office: Knight");
}

TEST_F(Ring, PastFightsStandInOrder) {
  open();
  press(panel, "Btn_History");
  tick();
  sent<msg::U2GS_CroFightRingRecord>();
  // The fights come with the times 100, 300 and 200 and are shown newest first. Row 1 is thus the
  // one of 200, and pressing it has to ask for that time.
  receive(msg::GS2U_CroFightRingRecordRet{{{100, 1}, {300, 0}, {200, 4}}});
  EXPECT_EQ(
      column("CrossServerHistoryPanel", "List", "Text"), "Lost, points: 5|Fled, points: 0|Won, points: 20");
  EXPECT_FALSE(sees("CrossServerHistoryPanel", "List/1/Shade"));
  press("CrossServerHistoryPanel", "List/1");
  EXPECT_EQ(sent<msg::U2GS_GetCroFightRingReport>().m_time, 200);
  receive(msg::GS2U_GetCroFightRingReportRet{
      .m_record = {.m_time = 200, .m_players = {{me, "Mira", 2, 0}, {tom, "Tom", 1, 0}}, .m_winGroup = 2}});
  EXPECT_EQ(column("LoverFightResultPanel", "Players", "Name"), "Mira|Tom");
}

TEST_F(Ring, NewOfficesAreToldInTheCity) {
  enter(ground);
  // Two changes arrive during a fight. They have to be kept until the player is in the city and
  // then told one after the other, in the order they came.
  receive(msg::GS2U_CroFightRingOfficeChange{.m_oldOffice = 0, .m_office = 1});
  receive(msg::GS2U_CroFightRingOfficeChange{.m_oldOffice = 1, .m_office = 2});
  EXPECT_FALSE(isOpen("FightOneOfficeChangePanel"));
  receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = city});
  tick(1);
  tick(1);
  EXPECT_EQ(read("FightOneOfficeChangePanel", "Text"), "You hold your first office: Squire");
  sent<msg::U2GS_GetCroFightRingInfo>();  // after a fight the ring opens again
  press("FightOneOfficeChangePanel", "BG");
  tick(1);
  EXPECT_EQ(read("FightOneOfficeChangePanel", "Text"), "From Squire to Knight");
}

TEST_F(Ring, AFightThatWasLeftGoesOn) {
  const std::string_view dialog = "ReEnterComfirm";
  receive(msg::GS2U_UnfinishBattle{ring});
  EXPECT_EQ(read(dialog, "Text"), "Your fight in the ring still goes on. Go back?");
  press(dialog, "Btn_Cancel");
  answers("Buttons/0");
  EXPECT_TRUE(isOpen(dialog));
  press(dialog, "Btn_Cancel");
  // Another fight is reported while the question about the ring is open. A yes meant the ring, so
  // it must not give up the new fight.
  receive(msg::GS2U_UnfinishBattle{108});
  forgetSent();
  answers("Buttons/1");
  EXPECT_TRUE(sentNothing()) << "that is another fight by now";
  receive(msg::GS2U_UnfinishBattle{ring});
  press(dialog, "Btn_Cancel");
  answers("Buttons/1");
  // Here 1 gives the fight up; further down 2 goes back to it.
  EXPECT_EQ(sent<msg::U2GS_DealUnfinishBattle>(), (msg::U2GS_DealUnfinishBattle{1, ring}));
  EXPECT_FALSE(isOpen(dialog));

  enter(ground);
  constexpr int64_t trial = 108;
  // On the fighting ground no dialog may appear. The news waits and becomes an entry in the city's
  // menu. "Later" closes the dialog without telling the server anything, so the entry stays.
  receive(msg::GS2U_UnfinishBattle{trial});
  EXPECT_FALSE(isOpen(dialog));
  enter(city);
  tick(1);
  press("MainMenuPanelDy", "A fight goes on");
  forgetSent();
  press(dialog, "Later");
  EXPECT_TRUE(sentNothing());
  EXPECT_FALSE(isOpen(dialog));
  press("MainMenuPanelDy", "A fight goes on");
  press(dialog, "Btn_Sure");
  EXPECT_EQ(sent<msg::U2GS_DealUnfinishBattle>(), (msg::U2GS_DealUnfinishBattle{2, trial}));
  tick(1);
  EXPECT_FALSE(sees("MainMenuPanelDy", "A fight goes on"));
  // Going back was refused, so the entry has to return. After the next try the map is really
  // entered, and then it must stay away.
  receive(msg::GS2U_GenErrorNotify{7});
  tick(1);
  press("MainMenuPanelDy", "A fight goes on");
  press(dialog, "Btn_Sure");
  receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = ground});
  tick(11);
  EXPECT_FALSE(sees("MainMenuPanelDy", "A fight goes on"));

  enter(city);
  receive(msg::GS2U_UnfinishBattle{trial});
  press(dialog, "Later");
  // The jump of 7200 seconds is a corrected clock and not time that passed, so it must not end the
  // entry. One second later it still shows; after 3600 seconds of ticking it is gone.
  timer::set_cur_ser_time(timer::time() + 7200);  // until now the device's clock counted, which was slow
  for (const bool goesOn : {true, false}) {
    tick(1);
    EXPECT_EQ(sees("MainMenuPanelDy", "A fight goes on"), goesOn);
    tick(3600);
  }
}

TEST_F(Ring, KnowsWhenItOpens) {
  // Open from 20:00 (72000) to 21:00 (75600) on Tuesday, Thursday and Saturday. While it is open
  // the result is negative, the time since the start: -30 minutes at 20:30. Tuesday 22:00 to
  // Thursday 20:00 is 2 + 24 + 20 = 46 hours. From Sunday 10:00 it is 58 hours to Tuesday, so
  // WeekUnite, which has a 7, isn't used here.
  table("FunctionFore", "ID Oder TimeStart TimeEnd Week WeekUnite\n105 1 72000 75600 [2,4,6] [2,4,6,7]\n");
  constexpr int64_t hour = 3600, day = 24 * hour;
  constexpr int64_t monday = 1'709'510'400;  // 4 March 2024
  auto at = [](int64_t weekday, double hours) {
    const double time = double(monday + (weekday - 1) * day) + hours * hour;
    timer::set_cur_ser_time(time);
    headless::clock::set(time);
    return secondsToOpening();
  };
  EXPECT_EQ(at(2, 19), hour);
  EXPECT_EQ(at(2, 20.5), -hour / 2);
  EXPECT_EQ(at(2, 22), 46 * hour);
  EXPECT_EQ(at(6, 22), 70 * hour);
  EXPECT_EQ(at(7, 10), 58 * hour);
}

// The ring opens for the first time on the tenth day since servers merged. The day of the merger is the
// first, and the tenth is a Friday here.
TEST_F(Ring, ItsFirstWeekIsShorter) {
  table("FunctionFore", "ID Oder TimeStart TimeEnd Week WeekUnite\n105 1 72000 75600 [2] [2,4,5,6,7]\n");
  constexpr int64_t day = 24 * 3600, friday = 1'709'856'000;  // 8 March 2024
  auto at = [](int64_t mergedDay) {
    const double time = double(friday + (mergedDay - 10) * day) + 3600;
    timer::set_cur_ser_time(time);
    headless::clock::set(time);
    return TimedActivity::of(105).calendar();
  };
  EXPECT_EQ(at(20), (List<int64_t>{})) << "without a world server";
  receive(msg::GS2U_VariantDataSetAll{
      .m_variant_type = 3, .m_info_list = {{.m_index = 7, .m_value = friday - 9 * day}}});
  receive(msg::GS2U_WorldServerForeShowInfo{.m_state = 2});
  // Day 5 is the Sunday before, in a week without an opening. Day 8 is the Wednesday of the first
  // week, which loses 2 and 4 because they lie before the Friday. Day 13 is the Monday after, with
  // the full list of WeekUnite.
  EXPECT_EQ(at(5), (List<int64_t>{}));
  EXPECT_EQ(at(8), (List<int64_t>{5, 6, 7}));
  EXPECT_EQ(at(13), (List<int64_t>{2, 4, 5, 6, 7}));
}

}  // namespace
