/*
 * Plays the life of a team room against a scripted server: creating, finding, joining, readying,
 * inviting, kicking and leaving. The fixture's comes announces a room with two players, and the
 * tests then send further messages or press widgets and compare the requests sent and the panels
 * shown. Many of them concern timing: a second tap on a button that has changed its meaning, an
 * answer that comes too late, or a panel covered while the room goes away. Messages are told apart
 * by their m_mapAI, so rooms of other fights must not touch this one. Reading a request with sent
 * uses it up, and forgetSent clears the rest before a check for silence.
 */
#include "features/rooms/RoomManager.h"

#include "core/timer.h"
#include "features/couples/fights/CoupleFightManager.h"
#include "features/people/SocialManager.h"
#include "features/rooms/FightRoom.h"
#include "headless/Overlap.h"
#include "headless/Screens.h"
#include "headless/Widgets.h"
#include "schema/DungeonManager.h"
#include "schema/RingFightManager.h"
#include "schema/ServerValueManager.h"
#include "schema/SocialManager.h"
#include "schema/StoryDungeonManager.h"
#include "screens/detours.h"
#include "shared/player/Currencies.h"
#include "tests/Game.h"
#include "tests/coverAndDetour.h"
#include "tests/tapAgain.h"

using namespace RoomManager;

namespace {

struct Squad : InGame {
  static constexpr int64_t me = 1, rolf = 7, team = 5;

  // Mira is listed before Rolf whoever the master is, so a test can tell whether the owner was
  // moved to the front.
  void comes(int64_t master, int64_t mapAi = team, int64_t roomId = 3) {
    receive(msg::GS2U_RoomShortInfo{
        .m_mapAI = mapAi,
        .m_roomID = roomId,
        .m_dungeonID = 401101,
        .m_masterID = master,
        .m_maxNum = 3,
        .m_playerList = {
            {.m_playerID = me, .m_playerName = "Mira"}, {.m_playerID = rolf, .m_playerName = "Rolf"}}});
  }
};

TEST_F(Squad, RoomsOfOtherFightsAreTheirs) {
  // These kinds belong to other managers. All three use room id 3, so the id alone can't say whose
  // room it is.
  for (int64_t ai : {13, 108, 22}) comes(rolf, ai);
  EXPECT_FALSE(room());
  EXPECT_EQ(CoupleFightManager::room.info()->m_roomID, 3);
  receive(msg::GS2U_AddRoomPlayer{.m_mapAI = team, .m_info = {.m_playerID = 8}});
  receive(msg::GS2U_PlayerQuitRoom{.m_mapAI = team, .m_playerID = 8});
  EXPECT_FALSE(room()) << "there is none to join or leave";
  comes(rolf);
  // The owner comes first, although the message listed Mira first.
  EXPECT_EQ(room()->m_playerList[0].m_playerID, rolf);
}

TEST_F(Squad, WhoMovesUpIsNotSentOutByTheSameTap) {
  joinRoom(3, 1);
  receive(msg::GS2U_JoinRoomResult{.m_mapAI = team});
  comes(me);
  receive(msg::GS2U_AddRoomPlayer{.m_mapAI = team, .m_info = {.m_playerID = 8}});
  press("Squardpanel", "Players/1/Btn_Kick");
  EXPECT_EQ(sent<msg::U2GS_KickRoomPlayer>().m_playerID, rolf);
  // Once Rolf is gone, player 8 moves up into row 1, under the finger that has just kicked. The
  // quick second tap must be swallowed, while a deliberate press afterwards kicks 8.
  receive(msg::GS2U_PlayerQuitRoom{.m_mapAI = team, .m_playerID = rolf});
  forgetSent();
  tapAgain("Squardpanel", "Players/1/Btn_Kick");
  EXPECT_TRUE(sentNothing());
  press("Squardpanel", "Players/1/Btn_Kick");
  EXPECT_EQ(sent<msg::U2GS_KickRoomPlayer>().m_playerID, 8);
}

TEST_F(Squad, WhoeverClosesWhatLiesAboveStaysInTheRoom) {
  joinRoom(3, 1);
  receive(msg::GS2U_JoinRoomResult{.m_mapAI = team});
  comes(me);
  // Closing the upper panel must not also quit the room beneath it, whether the second input is a
  // tap or the back key.
  for (bool isKey : {false, true}) {
    RoomInviteesPanel.Open(Invitees());
    tick(1);
    forgetSent();
    press("SquardInviteFriendsPanel", "Btn_Quit");
    if (isKey) headless::pressBackAgain();
    else tapAgain("Squardpanel", "Btn_Quit");
    EXPECT_TRUE(isOpen("Squardpanel") && sentNothing());
  }
  // With nothing above the room, going back does leave it.
  back();
  sent<msg::U2GS_QuitRoom>();
}

TEST_F(Squad, WhoeverTapsTwiceIsReady) {
  joinRoom(3, 1);
  receive(msg::GS2U_JoinRoomResult{.m_mapAI = team});
  comes(rolf);
  press("Squardpanel", "Btn_Ready");
  sent<msg::U2GS_ChangeReadyState>();
  // The button now stands for taking readiness back, so a hasty second tap would undo the first.
  receive(msg::GS2U_RoomPlayerStateList{team, {{me, ready}}});
  forgetSent();
  tapAgain("Squardpanel", "Btn_Ready");
  EXPECT_TRUE(sentNothing());
}

TEST_F(Squad, WhoWasReadyInOneRoomIsNotInTheNext) {
  comes(rolf);
  receive(msg::GS2U_RoomPlayerStateList{team, {{me, ready}}});
  // Another announcement of room 3 keeps the ready states, while room 4 starts without them.
  comes(rolf);
  EXPECT_TRUE(isReady(me)) << "it is the same room";
  comes(rolf, team, 4);
  EXPECT_FALSE(isReady(me));
}

TEST_F(Squad, ARoomIsJoinedFilledAndLeft) {
  joinRoom(3, 1);
  EXPECT_EQ(sent<msg::U2GS_JoinRoom>(), (msg::U2GS_JoinRoom{.m_roomID = 3, .m_isAward = 1}));
  receive(msg::GS2U_JoinRoomResult{.m_mapAI = team});
  EXPECT_TRUE(isOpen("Squardpanel")) << "it waits for the room";
  comes(rolf);
  EXPECT_EQ(column("Squardpanel", "Players", "Text_Name"), "Rolf|Mira");
  press("Squardpanel", "Btn_Ready");
  EXPECT_EQ(sent<msg::U2GS_ChangeReadyState>().m_state, 2);
  receive(msg::GS2U_RoomPlayerStateList{.m_mapAI = team, .m_info_list = {{me, 2}, {rolf, 1}}});
  EXPECT_EQ(read("Squardpanel", "Btn_Ready"), "Not yet");
  // Row 1 is Mira, since the owner Rolf takes row 0.
  EXPECT_TRUE(sees("Squardpanel", "Players/1/Ready"));

  press("Squardpanel", "Make them friends");
  press("SquardAddFriend", "Btn_Sure");
  EXPECT_EQ(sent<msg::U2GS_AddFriendByID>().m_playerID, rolf);
  msg::GS2U_FriendsInfo friends;
  // A friend list at its limit has no place for Rolf, so the offer to befriend the others goes.
  friends.m_friendList.resize(SocialManager::mostFriends);
  receive(friends);
  tick();
  EXPECT_FALSE(sees("Squardpanel", "Btn_AddFriends")) << "the list is full";
  receive(msg::GS2U_CopyMapFightCount{.m_enterCount = 4});
  tick(1);
  EXPECT_EQ(read("Squardpanel", "Text_Runs"), "Runs with a reward: 4") << "some were bought";
  press("Squardpanel", "Btn_Invite");
  sent<msg::U2GS_GetTeamCopyMapFriends>();
  receive(msg::GS2U_GetTeamCopyMapFriendsResult{
      .m_friendList = {
          {.m_playerID = rolf, .m_playerName = "Rolf"}, {.m_playerID = 9, .m_playerName = "Ida"}}});
  // Rolf is already in the room and is left out, so row 0 is Ida and the invitation goes to 9
  // alone.
  press("SquardInviteFriendsPanel", "Players/0");
  press("SquardInviteFriendsPanel", "Btn_Sure");
  EXPECT_EQ(sent<msg::U2GS_TeamCopyMapInvite>().m_playerIDList, (List<int64_t>{9}));
  // A second call right after the first runs into the waiting time between invitations.
  invite({9});
  EXPECT_EQ(floatTexts(), "Wait another 30 s.");

  // The same message serves for anyone kicked; with the player's own id it drops the room and
  // closes the panel.
  receive(msg::GS2U_KickRoomPlayerResult{.m_mapAI = team, .m_playerID = me});
  EXPECT_EQ(floatTexts(), "The owner of the room sent you away.");
  EXPECT_FALSE(isOpen("Squardpanel"));
  EXPECT_FALSE(room());
}

TEST_F(Squad, NobodyIsAskedForARoomOnceThereIsOne) {
  receive(msg::GS2U_CopyMapFightCount{.m_enterCount = 2});
  openCreateRoom(401101);
  press("CreatSquardPanel", "Btn_Sure");
  EXPECT_EQ(sent<msg::U2GS_CreateRoom>().m_dungeonID, 401101);
  // Opened again while the first request is unanswered. The room that then arrives must leave no
  // panel for creating another.
  openCreateRoom(401101);
  comes(me);
  receive(msg::GS2U_CreateRoomResult{.m_mapAI = team});
  EXPECT_FALSE(isOpen("CreatSquardPanel"));
}

TEST_F(Squad, TheRoomsOfOthersAreThoseOfTheChosenDungeon) {
  table("DungeonBaseNew", "ID DungeonName\n401101 Den\n401102 Cave");
  receive(msg::GS2U_GetTeamCopyMapInfoResult{{{.m_dungeonID = 401101}, {.m_dungeonID = 401102}}});
  openRooms(401101);
  tick();
  EXPECT_EQ(sent<msg::U2GS_GetRoomList>().m_dungeonID, 401101);
  press("SquardListPanel", "Cave");
  forgetSent();
  // This answers the request for 401101 sent before Cave was chosen, so it is dropped; the next
  // answer fills the list.
  receive(msg::GS2U_GetRoomListResult{{{3, "Rolf", 1, 3}}});
  EXPECT_EQ(column("SquardListPanel", "Rooms", "Name"), "") << "they are of the other one";
  receive(msg::GS2U_GetRoomListResult{{{4, "Ida", 2, 3}, {5, "Tom", 3, 3}}});
  EXPECT_EQ(column("SquardListPanel", "Rooms", "Players"), "2/3|3/3");
  press("SquardListPanel", "Tom");
  EXPECT_EQ(sent<msg::U2GS_JoinRoom>().m_roomID, 5);
  // A failed join asks for the list again, for the dungeon chosen now.
  receive(msg::GS2U_JoinRoomResult{team, 7});
  EXPECT_EQ(sent<msg::U2GS_GetRoomList>().m_dungeonID, 401102) << "it may be gone";
  receive(msg::GS2U_GetRoomListResult{{{4, "Ida", 2, 3}, {8, "Ann", 1, 3}}});
  forgetSent();
  // Row 1 held Tom's room 5 and now holds Ann's room 8; the repeated tap must not join a room that
  // the player didn't pick.
  tapAgain("SquardListPanel", "Rooms/1");
  EXPECT_TRUE(sentNothing()) << "another one has moved up";

  receive(msg::GS2U_TeamCopyMapInviteInfo{{.m_roomID = 6, .m_invitePlayerName = "Rolf"}});
  RoomInvitationPanel.Open();
  tick(1);
  const auto isRed = [] {
    return headless::widget(headless::findScreen("InviPanel").child("Time")).color == Color::rgb(255, 60, 60);
  };
  EXPECT_FALSE(isRed());
  timer::set_cur_ser_time(timer::time() + 26);
  tick(1);
  EXPECT_TRUE(isRed()) << "it ends soon, now that the server's time is known better";
  // Takes back the 26 s jump and the second ticked since, so the invitation is as fresh as at the
  // start.
  timer::set_cur_ser_time(timer::time() - 27);
  receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = 401102});
  forgetSent();
  floatTexts();
  press("InviPanel", "Btn_Sure");
  EXPECT_FALSE(floatTexts().empty()) << "the player fights";
  EXPECT_TRUE(sentNothing());
  // Entering this map ends the fight, and the same invitation can then be accepted.
  receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = 2000000});
  tick();
  RoomInvitationPanel.Open();
  press("InviPanel", "Btn_Sure");
  EXPECT_EQ(sent<msg::U2GS_JoinRoom>(), (msg::U2GS_JoinRoom{.m_roomID = 6, .m_isAward = 1}));
}

TEST_F(Squad, WhoeverHelpsWithoutARewardSpendsNoRun) {
  table("DungeonBaseNew", "ID DungeonName\n401101 Den");
  receive(msg::GS2U_GetTeamCopyMapInfoResult{{{.m_dungeonID = 401101}}});
  // The refusal comes before the request is read, so no join is left pending and the helper can be
  // used again. It returns the reward flag that was sent.
  auto joins = [&] {
    receive(msg::GS2U_GetRoomListResult{{{4, "Ida", 2, 3}}});
    press("SquardListPanel", "Ida");
    receive(msg::GS2U_JoinRoomResult{team, 7});
    return sent<msg::U2GS_JoinRoom>().m_isAward;
  };
  openRooms(401101);
  tick();
  press("SquardListPanel", "Toggle_Award");
  EXPECT_EQ(joins(), 0);
  back();
  receive(msg::GS2U_TeamCopyMapInviteInfo{{.m_roomID = 6, .m_invitePlayerName = "Rolf"}});
  RoomInvitationPanel.Open();
  press("InviPanel", "Btn_Sure");
  EXPECT_EQ(sent<msg::U2GS_JoinRoom>().m_isAward, 0) << "to whoever calls the player, too";
  receive(msg::GS2U_JoinRoomResult{team, 7});
  // Opening the list anew puts the choice back to playing for a reward, so the flag is 1 again.
  openRooms(401101);
  tick();
  EXPECT_EQ(joins(), 1) << "each time anew";
}

TEST_F(Squad, FurtherRunsAreSoldAtThePriceOfEach) {
  money(CurrencyType::boundDiamonds, 100);
  auto price = [this] {
    openBuyRuns();
    tick();
    return headless::plain(read("BuyNumber", "CostGold/Image/Text"));
  };
  EXPECT_EQ(price(), "20");
  press("BuyNumber", "BuyBtn");
  EXPECT_EQ(sent<msg::U2GS_BuyDungeonCount>().m_count, 1);
  // The purchase is confirmed before the new count arrives. Until then the price of the next run
  // is unknown, and the panel must stay shut rather than show 20 again.
  receive(msg::GS2U_BuyDungeonCountResult{});
  openBuyRuns();
  tick();
  EXPECT_FALSE(isOpen("BuyNumber")) << "the new price isn't known";
  receive(msg::GS2U_VariantDataSet{.m_variant_type = 2, .m_info_list = {{38, 1}}});
  EXPECT_EQ(price(), "30");
}

TEST_F(Squad, ALentVipSellsNoFurtherRuns) {
  // Level 1 would allow 5 runs and level 0 none. The player has level 1 on loan and unexpired, so
  // a panel that opened would show that the loan was counted.
  table("vipFun", "ID tempVIP VIP0 VIP1\n3051 1 0 5");
  table("vipLevelNew", "ID NeedExp\n1 10");
  receive(msg::GS2U_VipInfoSync{.m_lv_tmp = 1, .m_expire_time_tmp = 4'000'000'000});
  openBuyRuns();
  tick();
  EXPECT_FALSE(isOpen("BuyNumber"));
}

TEST_F(Squad, AFestivalHasARoomOfItsOwn) {
  receive(msg::GS2U_EnterDungeonLoveRoomRet{});
  // Kind 16 uses a panel of its own, but the owner still comes first: here that is Mira.
  comes(me, 16);
  EXPECT_EQ(column("TimedSquardPanel", "Players", "Text_Name"), "Mira|Rolf");
  EXPECT_FALSE(sees("TimedSquardPanel", "Btn_BuyRuns"));
  press("TimedSquardPanel", "Btn_Quit");
  sent<msg::U2GS_QuitRoom>();
  // The panel closes as soon as the request to quit is sent, without waiting for an answer.
  EXPECT_FALSE(isOpen("TimedSquardPanel"));
}

TEST_F(Squad, ARoomThatIsGoneLeadsToTheOthers) {
  comes(rolf);
  DungeonRoomPanel.Open();
  unseen([this] { receive(msg::GS2U_DisbandRoom{team}); });
  // The client asks whether the room still exists, and the answer 1 closes its panel. The warning
  // then leads to the list of other rooms.
  sent<msg::U2GS_RequestRoomInfo>();
  receive(msg::GS2U_RequestRoomInfoResult{1});
  EXPECT_FALSE(isOpen("Squardpanel"));
  opens({9});
  press("LeaderGoneWarning", "Btn_Sure");
  receive(msg::GS2U_GetTeamCopyMapInfoResult{{{.m_dungeonID = 401101}}});
  tick();
  EXPECT_TRUE(isOpen("SquardListPanel"));
  press("SquardListPanel", "Open a room");
  tick();
  EXPECT_TRUE(isOpen("NewConfirm")) << "no run with a reward is left";
}

TEST_F(Squad, WhoeverIsSentAwayWhileSomethingCoversTheRoomIsOut) {
  comes(rolf);
  DungeonRoomPanel.Open();
  detours::cover(0);
  receive(msg::GS2U_KickRoomPlayerResult{.m_mapAI = team, .m_playerID = me});
  // Uncovering normally brings a panel back; this one must stay away because its room went while
  // it was hidden.
  detours::uncover();
  EXPECT_FALSE(isOpen("Squardpanel"));
}

TEST_F(Squad, WhoeverIsOutOfTheRoomSeesItNoMore) {
  DungeonRoomPanel.Open();
  // A list of states without a known room must not be taken for the loss of one, or the panel
  // would close before the room arrives.
  receive(msg::GS2U_RoomPlayerStateList{.m_mapAI = team, .m_info_list = {{me, 2}}});
  EXPECT_TRUE(isOpen("Squardpanel")) << "it still waits for the room";
  comes(rolf);
  receive(msg::GS2U_GetTeamCopyMapFriendsResult{});
  EXPECT_TRUE(isOpen("SquardInviteFriendsPanel"));
  // Losing the room closes the panel for inviting as well, and a late list of friends must not
  // open it again.
  receive(msg::GS2U_PlayerQuitRoom{team, me});
  EXPECT_FALSE(room());
  EXPECT_FALSE(isOpen("Squardpanel"));
  EXPECT_FALSE(isOpen("SquardInviteFriendsPanel"));
  receive(msg::GS2U_GetTeamCopyMapFriendsResult{});
  EXPECT_FALSE(isOpen("SquardInviteFriendsPanel")) << "too late";

  comes(rolf);
  receive(msg::GS2U_JoinRoomResult{team, 140119});  // the player is still in another room
  sent<msg::U2GS_QuitRoom>();
  EXPECT_FALSE(room());
}

TEST_F(Squad, WhoCannotFightIsNotReady) {
  receive(msg::GS2U_GetCoupleFightRet{.m_fightCount = 0});
  receive(msg::GS2U_GetCroFightRingRet{.m_fightCount = 0});
  // The first two kinds have no fights left, so agreeing yields a text each. Kind 5 is the team
  // room, which doesn't depend on those counts, and sends the one ready message.
  for (int64_t ai : {13, 22, 5}) {
    receive(msg::GS2U_RoomStateChangeNotify{ai});
    tick();
    press("ConfirmUI", "Btn_Sure");
  }
  EXPECT_EQ(floatTexts(), "You have no fights left today.|You have no fights left today.");
  EXPECT_EQ(sent<msg::U2GS_ChangeReadyState>().m_state, 2);
  EXPECT_TRUE(sentNothing());
}

TEST_F(Squad, NobodyIsAskedAnyMoreWhetherTheyAreReadyForARoomThatTheyHaveLeft) {
  // The braced list needs a single element type; as team is an int64_t, 22 is written as one too.
  for (int64_t ai : {team, int64_t{22}}) {
    comes(rolf, ai);
    receive(msg::GS2U_RoomStateChangeNotify{ai});
    // Somebody joining must not take the question away; being kicked must, for the team room and
    // for kind 22 alike.
    receive(msg::GS2U_AddRoomPlayer{.m_mapAI = ai, .m_info = {.m_playerID = 8}});
    tick(2);
    EXPECT_TRUE(isOpen("ConfirmUI")) << ai;
    receive(msg::GS2U_KickRoomPlayerResult{.m_mapAI = ai, .m_playerID = me});
    tick(1);
    EXPECT_FALSE(isOpen("ConfirmUI")) << ai;
  }
}

}  // namespace
