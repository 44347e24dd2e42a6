/*
 * Checks the fights for couples from the room to the results: who may get ready, when the room
 * opens by itself, where the player is led back to, and how history, tasks and invitations behave.
 * The tests feed server records in, press buttons on the screens and look at what was sent or
 * shown. Two answers matter throughout, the season with its count of fights and the room with its
 * players, and they may come in either order, late or not at all. Many tests therefore differ just
 * in which of them arrives and what the player has open by then.
 */
#include "features/couples/fights/CoupleFightManager.h"

#include "core/Module.h"
#include "core/timer.h"
#include "schema/CoupleFightTaskPanel.h"
#include "schema/CoupleManager.h"
#include "schema/CrossServerHistoryPanel.h"
#include "schema/DungeonManager.h"
#include "schema/GameMessageManager.h"
#include "schema/TripleHeavenManager.h"
#include "shared/player/Me.h"
#include "tests/Game.h"

namespace {

using namespace CoupleFightManager;

// The second map has the MapAi 22 and stands for the place of the fight; a test below goes there
// and returns to the city.
struct CoupleFights : InGame {
  CoupleFights() : InGame(80, [] { table("Mapsetting", "ID MapAi\n2000000 999\n2200001 22\n"); }) {}
  // Takes the record by value because it stamps it with the mapAi of this room, so that the tests
  // needn't name it in each record.
  template <class Record>
  void tells(Record news) {
    news.m_mapAI = room.definition.mapAi;
    receive(news);
  }
  // Player 8 is the master unless a test says otherwise, which makes the player a guest in
  // somebody else's room.
  void gather(std::initializer_list<msg::RoomPlayer> players, int64_t master = 8) {
    tells(msg::GS2U_RoomShortInfo{.m_masterID = master, .m_playerList = players});
  }
  const int64_t me = PlayerInfo::me().id;
};

TEST_F(CoupleFights, ASeasonHasFourWeeks) {
  const int64_t now = int64_t(timer::time()), week = 7 * 86400;
  // The season began a week and five seconds ago, so its third week starts two weeks after the
  // beginning, at now + week - 5.
  receive(msg::GS2U_GetCoupleFightRet{.m_seasonStartTime = now - week - 5});
  EXPECT_EQ(nextWeekStart(), double(now + week - 5));
  // Five weeks after the beginning the season is over. The result stays at its end, four weeks
  // after the start, which is now - week, and doesn't run on into a sixth week.
  receive(msg::GS2U_GetCoupleFightRet{.m_seasonStartTime = now - 5 * week});
  EXPECT_EQ(nextWeekStart(), double(now - week));
}

TEST_F(CoupleFights, APairIsAManAndAWoman) {
  table("CharacterSwitch", "ID Sex\n1 0\n2 1");
  // The player is told last but has to stand first. Player 8 keeps the second place, which moving
  // everybody down by one would not give.
  gather({{.m_playerID = 7}, {.m_playerID = 8}, {.m_playerID = me}});
  EXPECT_EQ(room.info()->m_playerList[0].m_playerID, me);
  EXPECT_EQ(room.info()->m_playerList[1].m_playerID, 8);

  // One fight is left, so a missing fight can't be the reason why nothing is sent below.
  receive(msg::GS2U_GetCoupleFightRet{.m_fightCount = 1});
  // The player's sex comes from CharacterSwitch by career, the other's from their own record.
  // Career 2 has the sex 1, the same as player 8, and is refused; career 1 has 0 and may fight.
  gather({{.m_playerID = me, .m_useCareer = 2}, {.m_playerID = 8, .m_ui_info = {.m_sex = 1}}});
  forgetSent();
  press("LoverFightPanel", "Btn_Ready");
  EXPECT_EQ(floatTexts(), "A couple fights as a man and a woman.");
  EXPECT_TRUE(sentNothing());
  gather({{.m_playerID = me, .m_useCareer = 1}, {.m_playerID = 8, .m_ui_info = {.m_sex = 1}}});
  press("LoverFightPanel", "Btn_Ready");
  EXPECT_EQ(sent<msg::U2GS_ChangeReadyState>().m_state, 2);
}

TEST_F(CoupleFights, WhoeverHasNoPartnerInvitesNobody) {
  receive(msg::GS2U_GetCoupleFightRet{.m_fightCount = 1});
  gather({{.m_playerID = me}});
  // The partner comes first and is then taken away, so the button has to vanish from a panel that
  // is already open.
  for (const int64_t partner : {5, 0}) {
    receive(msg::GS2U_WeddingInfo{.m_state = partner ? 2 : 0, .m_otherPlayerID = partner});
    tick(1);
    EXPECT_EQ(sees("LoverFightPanel", "Btn_Invite"), partner != 0);
  }
}

TEST_F(CoupleFights, TheMasterSendsTheOtherAway) {
  gather({{.m_playerID = me}, {.m_playerID = 8}});
  EXPECT_FALSE(sees("LoverFightPanel", "Players/1/Btn_Kick"));
  gather({{.m_playerID = me}, {.m_playerID = 8}}, me);
  EXPECT_FALSE(sees("LoverFightPanel", "Players/0/Btn_Kick"));
  press("LoverFightPanel", "Players/1/Btn_Kick");
  EXPECT_EQ(sent<msg::U2GS_KickRoomPlayer>().m_playerID, 8);
  // The same record tells of either player: another id just empties a place, while the player's
  // own id closes the room and says why.
  tells(msg::GS2U_KickRoomPlayerResult{.m_playerID = 8});
  EXPECT_EQ(room.info()->m_playerList.size(), 1);
  tells(msg::GS2U_KickRoomPlayerResult{.m_playerID = me});
  EXPECT_EQ(floatTexts(), "You were sent out of the room.");
  EXPECT_FALSE(isOpen("LoverFightPanel"));
}

TEST_F(CoupleFights, ItsRoomOpensForNobodyWhoHasGoneElsewhere) {
  openScreen();
  tick();
  tick();
  // Another screen is open when the season and the room answer the request, so the room stays
  // closed. Asking again from there opens it.
  CoupleFightRewardPanel.Open();
  receive(msg::GS2U_GetCoupleFightRet{.m_fightCount = 3});
  gather({{.m_playerID = me}});
  EXPECT_FALSE(isOpen("LoverFightPanel"));
  openScreen();
  receive(msg::GS2U_GetCoupleFightRet{.m_fightCount = 3});
  gather({{.m_playerID = me}});
  EXPECT_TRUE(isOpen("LoverFightPanel"));
}

TEST_F(CoupleFights, ARoomThatComesLaterOpens) {
  openScreen();
  tick();
  tick();
  CoupleFightRewardPanel.Open();
  receive(msg::GS2U_GetCoupleFightRet{.m_fightCount = 3});  // the server tells the season, but no room
  // A minute without a room ends the wait for the answer. The room that comes afterwards counts as
  // a call by the partner, and opens even over another screen.
  tick(60);
  gather({{.m_playerID = me}});
  EXPECT_TRUE(isOpen("LoverFightPanel")) << "the partner has invited them";
}

TEST_F(CoupleFights, YesterdaysFightsDontCount) {
  timer::set_cur_ser_time(1'772'409'590);  // ten seconds before midnight
  receive(msg::GS2U_GetCoupleFightRet{.m_fightCount = 0});
  gather({{.m_playerID = me}});
  press("LoverFightPanel", "Btn_Ready");
  EXPECT_TRUE(sentNothing());
  // This passes midnight by a second. The 0 of yesterday is dropped and no new count is known: the
  // line with the fights hides, and the button sends again.
  tick(11);
  EXPECT_FALSE(sees("LoverFightPanel", "Fights"));
  EXPECT_TRUE(sees("LoverFightPanel", "Reset")) << "the season goes on";
  press("LoverFightPanel", "Btn_Ready");
  EXPECT_EQ(sent<msg::U2GS_ChangeReadyState>().m_state, 2);
}

TEST_F(CoupleFights, WhoIsRefusedIsLedBackOnce) {
  int64_t times = 0;
  openScreen([&] { ++times; });
  receive(msg::GS2U_GenErrorNotify{});
  tick();
  EXPECT_EQ(times, 1);
  // The way back was used up by the refusal, so leaving a later room must not take it a second
  // time.
  gather({{.m_playerID = me}}, me);  // then a new room opens
  press("LoverFightPanel", "Btn_Quit");
  EXPECT_EQ(times, 1);
}

TEST_F(CoupleFights, NobodyIsLedBackToWhereTheyWereLongAgo) {
  for (bool isElsewhere : {false, true}) {
    int64_t times = 0;
    openScreen([&] { ++times; });
    tick(1);
    // With another screen open the way back is dropped without being taken. Otherwise it is taken
    // once the wait is over, and quitting the later room adds nothing in either case.
    if (isElsewhere) CoupleFightRewardPanel.Open();
    receive(msg::GS2U_GetCoupleFightRet{.m_fightCount = 3});  // the server tells the season, but no room
    tick(isElsewhere ? 6 : 60);
    CoupleFightRewardPanel.Close();
    gather({{.m_playerID = me}}, me);
    press("LoverFightPanel", "Btn_Quit");
    EXPECT_EQ(times, isElsewhere ? 0 : 1) << "led back when no room comes, but not from another screen";
  }
}

TEST_F(CoupleFights, WhoWasCalledInStaysInTheirPartnersRoom) {
  // The leaver 0 is nobody, so both are still in the room and opening the screen asks for nothing.
  // Once either of the two has left, it has to ask.
  for (const int64_t leaver : {int64_t(0), int64_t(8), me}) {
    gather({{.m_playerID = me}, {.m_playerID = 8}});
    tells(msg::GS2U_PlayerQuitRoom{.m_playerID = leaver});
    tick();
    forgetSent();
    openScreen();
    EXPECT_EQ(sentNothing(), !leaver) << "the server gives whoever asks a room of their own";
    // Answers the request of this round, so that the next one doesn't begin with a request still
    // waiting.
    receive(msg::GS2U_GetCoupleFightRet{});
  }
}

TEST_F(CoupleFights, AfterAFightGuestsAskForARoomLikeEverybody) {
  // Two rounds with different rooms show that a visit to the fight doesn't spoil the next call.
  for (const int64_t id : {4, 5}) {
    tells(msg::GS2U_RoomShortInfo{
        .m_roomID = id, .m_masterID = 8, .m_playerList = {{.m_playerID = me}, {.m_playerID = 8}}});
    tick();
    forgetSent();
    openScreen();
    EXPECT_TRUE(sentNothing());
    // Going to the map of the fight and back to the city is what makes the guest forget the room,
    // as no record tells that it ended.
    for (const int64_t map : {2200001, 2000000}) {
      receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = map});
      tick(1);
    }
    openScreen();
    sent<msg::U2GS_GetCoupleFightInfo>();  // the server may have dropped their partner's room
    receive(msg::GS2U_GenErrorNotify{});
  }
}

TEST_F(CoupleFights, WhoWasCalledInFightsWithoutKnowingTheSeason) {
  gather({{.m_playerID = me}});
  EXPECT_FALSE(sees("LoverFightPanel", "Fights"));
  press("LoverFightPanel", "Btn_Ready");
  EXPECT_EQ(sent<msg::U2GS_ChangeReadyState>().m_state, 2);
  // This record has a count of 0, which blocks the button. No record at all, as above, means that
  // the count is unknown, and that doesn't.
  receive(msg::GS2U_GetCoupleFightRet{});
  forgetSent();
  press("LoverFightPanel", "Btn_Ready");
  EXPECT_TRUE(sentNothing()) << "all of today's fights are fought";
  floatTexts();

  bool isBack = false;
  tells(msg::GS2U_DisbandRoom{});
  openScreen([&] { isBack = true; });
  gather({{.m_playerID = me}});
  tells(msg::GS2U_DisbandRoom{});
  EXPECT_TRUE(isBack);
}

TEST_F(CoupleFights, ListsTheLastFightsFirst) {
  auto fight = [this](int64_t time, int64_t winners, int64_t state = 0) {
    return msg::CoupleFight{time, {{me, "Mira", 1, state}, {8, "Bo", 2}}, winners};
  };
  CoupleFightHistoryPanel.Open(PastFights::couples);
  sent<msg::U2GS_CoupleFightRecord>();
  // The player is in group 1, so the fights at 100 and 300 were won by that group and the one at
  // 200 was lost. Having fled outweighs the win at 300. The times put them in the order 300, 200,
  // 100, and row 2 is the oldest.
  receive(msg::GS2U_CoupleFightRecordRet{{fight(100, 1), fight(300, 1, hasFled), fight(200, 2)}});
  EXPECT_EQ(
      column("CrossServerHistoryPanel", "List", "Text"), "Fled, points: 0|Lost, points: 5|Won, points: 20");
  press("CrossServerHistoryPanel", "List/2");
  EXPECT_EQ(read("LoverFightResultPanel", "Result"), "Won!");
  forgetSent();
  press("LoverFightResultPanel", "Btn_Quit");
  EXPECT_TRUE(sentNothing());
}

TEST_F(CoupleFights, TasksGiveTheirRewardsOnce) {
  table("FightLoveTask", "ID Name CondPara Award\n1 One 1 [[0,2,1,0,10]]\n2 Two 2 []\n3 Three 3 []");
  gather({{.m_playerID = me}});
  receive(msg::GS2U_CoupleFightAchievementRed{});
  EXPECT_TRUE(tasksAreRed());
  press("LoverFightPanel", "Btn_Task");
  EXPECT_FALSE(tasksAreRed());
  // Task 3 is already taken, task 2 is complete, and task 1 isn't told and counts as 0. What can
  // be taken comes first, then what is unfinished, then what is done with.
  receive(msg::GS2U_GetCoupleFightAchievementRet{{{3, 3, true}, {2, 2}}});
  EXPECT_EQ(column("LoverFightTaskPanel", "List", "Name"), "Two|One|Three");
  EXPECT_EQ(column("LoverFightTaskPanel", "List", "Progress"), "2/2|0/1|3/3");
  press("LoverFightTaskPanel", "List/0/Btn_Take");
  EXPECT_EQ(sent<msg::U2GS_GainCoupleFightAchievement>().m_id, 2);
  receive(msg::GS2U_GainCoupleFightAchievementRet{.m_id = 2});
  EXPECT_FALSE(sees("LoverFightTaskPanel", "List/1/Btn_Take"));
}

TEST_F(CoupleFights, AnInvitationCanBeAnsweredOnceAndNotTooLate) {
  constexpr std::string_view entry = "Somebody invites you";
  receive(msg::GS2U_InvatePartnerInfo{{.m_roomID = 3, .m_invitePlayerName = "Rolf"}});
  // Both kinds of invitation share one entry on the main menu. The newer one is shown first, and
  // declining it uncovers the older one.
  receive(msg::GS2U_ThreeHeavenInviteInfo{{.m_roomID = 7, .m_invitePlayerName = "Tom"}});
  tick(1);
  press("MainMenuPanelDy", entry);
  EXPECT_EQ(read("InviPanel", "Text"), "calls you to the trial of heaven.");
  press("InviPanel", "Btn_Cancel");
  tick(1);
  press("MainMenuPanelDy", entry);
  EXPECT_TRUE(read("InviPanel", "Name").find("Rolf") != std::string::npos);
  forgetSent();
  press("InviPanel", "Btn_Sure");
  EXPECT_EQ(sent<msg::U2GS_JoinRoom>().m_roomID, 3);
  tick();
  EXPECT_FALSE(sees("MainMenuPanelDy", entry));

  receive(msg::GS2U_InvatePartnerInfo{{.m_roomID = 3}});
  tick(1);
  press("MainMenuPanelDy", entry);
  // The time runs out while the panel is open. It stays, marked as late, and its yes gives a
  // message instead of joining the room.
  tick(30);
  EXPECT_TRUE(sees("InviPanel", "Late"));
  floatTexts();
  press("InviPanel", "Btn_Sure");
  EXPECT_EQ(floatTexts(), "The invitation is over.");
  EXPECT_TRUE(sentNothing());
}

}  // namespace
