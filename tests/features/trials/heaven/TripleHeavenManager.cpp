/*
 * Plays a team trial without a server: messages are handed in as if they had been received,
 * buttons are pressed, and the tests read what the panel shows and what was sent. The fixture
 * opens the feature for a player of level 80, and its helpers lead from the opened screen into a
 * room. Room news goes through one helper that stamps it with the trial's number. The last tests
 * move the clock to check when the trial opens and what a waiting player gets.
 */
#include "features/trials/heaven/TripleHeavenManager.h"

#include "core/Module.h"
#include "core/timer.h"
#include "headless/Clock.h"
#include "schema/PlayerInfo.h"
#include "schema/TripleHeavenManager.h"
#include "tests/Game.h"

namespace {

using namespace TripleHeavenManager;

constexpr int64_t me = 1001, ai = 108;

struct TripleHeaven : InGame {
  TripleHeaven() {
    // Day 3 with seconds 72000 to 75600 means Wednesdays from 20:00 to 21:00; the end itself no
    // longer counts as open.
    table("globalSetupText", "ID Param2\nHeavenOpenDay [[3,0]]\nHeavenOpenTime [[72000,75600]]");
    opens({111});
    receive(msg::PlayerBaseInfo{.m_id = me, .m_level = 80});
  }
  template <class Record>
  void tells(Record news) {
    news.m_mapAI = ai;
    receive(news);
  }
  void enterRoom(int64_t master) {
    openScreen();
    sent<msg::U2GS_GetThreeHeavenInfo>();
    standsInRoomOf(master);
  }
  // The player comes last in this list on purpose: the panel shows them first, then the master,
  // then the others as listed. With master 2 that gives 1001, 2, 3; with the player as master it
  // gives 1001, 3, 2, so row 1 is then player 3.
  void standsInRoomOf(int64_t master) {
    tells(msg::GS2U_RoomShortInfo{
        .m_masterID = master,
        .m_playerList = {
            {.m_playerID = 3, .m_playerName = "Ines"},
            {.m_playerID = 2, .m_playerName = "Tom"},
            {.m_playerID = me, .m_playerName = "Mira"}}});
  }
  std::string players() { return column("TripleHeavenPanel", "Players", "Name"); }
};

TEST_F(TripleHeaven, TheRoomFollowsItsNews) {
  tells(msg::GS2U_PlayerQuitRoom{.m_playerID = 2});  // the player isn't in a room yet
  enterRoom(2);
  EXPECT_EQ(players(), "Mira|Tom|Ines");
  tells(msg::GS2U_AddRoomPlayer{.m_info = {.m_playerID = 4, .m_playerName = "Olga"}});
  tells(msg::GS2U_RoomPlayerStateList{.m_info_list = {{me, 1}, {2, 2}}});
  EXPECT_TRUE(sees("TripleHeavenPanel", "Players/1/Ready"));
  EXPECT_FALSE(sees("TripleHeavenPanel", "Players/0/Ready"));
  press("TripleHeavenPanel", "Btn_Ready");
  // The player's state was 1, so the button asks for the other one, 2, which the panel marks as
  // ready.
  EXPECT_EQ(sent<msg::U2GS_ChangeReadyState>().m_state, 2);
  tells(msg::GS2U_PlayerQuitRoom{.m_playerID = 2});
  tells(msg::GS2U_KickRoomPlayerResult{.m_playerID = 3});
  EXPECT_EQ(players(), "Mira|Olga");
  // The ready state has to go with the player, or it would outlive their place in the room.
  EXPECT_FALSE(room.isReady(2));

  press("TripleHeavenPanel", "Players/1");
  press("Chat_Operation", "Btn_Kick");
  EXPECT_EQ(floatTexts(), "Only who leads the room sends others away.");
  press("TripleHeavenPanel", "Players/1");
  press("Chat_Operation", "Btn_Chat");
  EXPECT_TRUE(isOpen("Social_FriendsPanel"));
  EXPECT_FALSE(isOpen("Chat_Operation") || sees("TripleHeavenPanel", "Players"));
  eventHub::emit("FriendsPanel_Close");
  EXPECT_EQ(players(), "Mira|Olga");

  // The same message that removed player 3 closes the whole panel when it names the player's own
  // id.
  tells(msg::GS2U_KickRoomPlayerResult{.m_playerID = me});
  EXPECT_EQ(floatTexts(), "You were sent out of the room.");
  EXPECT_FALSE(isOpen("TripleHeavenPanel"));
}

TEST_F(TripleHeaven, WhoeverQuitsLeavesTheRoom) {
  enterRoom(me);
  press("TripleHeavenPanel", "Players/1");
  press("Chat_Operation", "Btn_Kick");
  EXPECT_EQ(sent<msg::U2GS_KickRoomPlayer>().m_playerID, 3);
  receive(msg::GS2U_ThreeHeavenAchievementRed{});
  EXPECT_TRUE(tasksAreRed());
  press("TripleHeavenPanel", "Btn_Task");
  EXPECT_FALSE(tasksAreRed());
  press("TripleHeavenTaskPanel", "Btn_Quit");
  press("TripleHeavenPanel", "Btn_Quit");
  sent<msg::U2GS_QuitRoom>();
  EXPECT_FALSE(isOpen("TripleHeavenPanel"));
  EXPECT_FALSE(room.info());
}

TEST_F(TripleHeaven, ItsMasterCallsThoseWhoArentReady) {
  enterRoom(2);
  EXPECT_FALSE(sees("TripleHeavenPanel", "Btn_Call"));
  standsInRoomOf(me);
  tells(msg::GS2U_RoomPlayerStateList{.m_info_list = {{2, 2}}});
  press("TripleHeavenPanel", "Btn_Call");
  EXPECT_EQ(sent<msg::U2GS_RoomStateChange>().m_state, 1);
  // Both others are ready now. The master's own state isn't in the list, so it doesn't keep the
  // button alive.
  tells(msg::GS2U_RoomPlayerStateList{.m_info_list = {{2, 2}, {3, 2}}});
  EXPECT_FALSE(sees("TripleHeavenPanel", "Btn_Call"));
}

TEST_F(TripleHeaven, OpensWithoutARoomToo) {
  receive(msg::GS2U_GetThreeHeavenInfoRet{});
  EXPECT_FALSE(isOpen("TripleHeavenPanel")) << "nobody asked";
  int back = 0;
  openScreen([&] { ++back; });
  // Drops the request made by opening, so that the check below speaks of the quit button alone.
  forgetSent();
  receive(msg::GS2U_GetThreeHeavenInfoRet{});
  EXPECT_EQ(read("TripleHeavenPanel", "Text_NoRoom"), "You stand in no room.");
  EXPECT_FALSE(sees("TripleHeavenPanel", "Btn_Ready"));
  press("TripleHeavenPanel", "Btn_Quit");
  EXPECT_TRUE(sentNothing());
  tick(6);
  EXPECT_EQ(back, 1);
  EXPECT_EQ(floatTexts(), "") << "nothing more is to come";

  enterRoom(2);
  receive(msg::GS2U_GetThreeHeavenInfoRet{});
  EXPECT_FALSE(sees("TripleHeavenPanel", "Text_NoRoom"));
  EXPECT_EQ(players(), "Mira|Tom|Ines");
}

TEST_F(TripleHeaven, ARoomKeepsItsWayBackWhateverIsToldOfIt) {
  int back = 0;
  openScreen([&] { ++back; });
  standsInRoomOf(2);
  press("TripleHeavenPanel", "Players/1");
  press("Chat_Operation", "Btn_Chat");
  standsInRoomOf(me);  // the room has another master now
  EXPECT_TRUE(isOpen("Social_FriendsPanel"));
  Game::back();
  press("TripleHeavenPanel", "Btn_Quit");
  EXPECT_EQ(back, 1);
}

TEST_F(TripleHeaven, OpensOnItsWeekdays) {
  // 19676 whole days after the epoch, which was a Thursday; 19676 mod 7 is 6, hence a Wednesday at
  // midnight UTC.
  constexpr double wednesday = 1'700'006'400, day = 86400;
  auto opens = [](double at) {
    timer::set_cur_ser_time(at);
    headless::clock::set(at);
    return window.isOpen();
  };
  EXPECT_TRUE(opens(wednesday + 72000));
  EXPECT_FALSE(opens(wednesday + 75600));
  EXPECT_FALSE(opens(wednesday + day + 72000));
  EXPECT_TRUE(opens(wednesday + 7 * day + 72000)) << "each week anew";
}

TEST_F(TripleHeaven, WhoWaitsForItToOpenComesIntoARoomUnlessTheyLeave) {
  auto at = [this](double second) {
    constexpr double wednesday = 1'700'006'400;
    timer::set_cur_ser_time(wednesday + second);
    headless::clock::set(wednesday + second);
    tick();
  };
  for (const bool leaves : {false, true}) {
    at(71999);
    OpenWindow::armAll();
    openScreen();
    sent<msg::U2GS_GetThreeHeavenInfo>();
    receive(msg::GS2U_GetThreeHeavenInfoRet{});
    // The hour strikes while the panel is open, and it has to ask again by itself.
    at(72000);
    sent<msg::U2GS_GetThreeHeavenInfo>();
    // Leaves between the second request and its answer, so the room news that follows must not
    // bring the panel back.
    if (leaves) press("TripleHeavenPanel", "Btn_Quit");
    receive(msg::GS2U_GetThreeHeavenInfoRet{});
    standsInRoomOf(2);
    EXPECT_EQ(isOpen("TripleHeavenPanel"), !leaves);
    if (!leaves) press("TripleHeavenPanel", "Btn_Quit");
    forgetSent();
  }
}

}  // namespace
