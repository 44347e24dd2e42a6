/*
 * Plays a festival battle from its announcement to the way home, with the clock and the server's
 * messages in the test's hands. The usual order is to announce the activity, deliver the player's
 * standing in it and let a tick pass before the red dot is read. The feature holds one standing at
 * a time, for the activity that counts now, and asks anew when another takes over, when the panel
 * is opened or when the player returns from a fight. Leaving asks first too, and then goes on
 * whatever the answer.
 */
#include "features/promotions/FestivalBattle.h"

#include "core/timer.h"
#include "features/promotions/PromotionCenterManager.h"
#include "headless/Clock.h"
#include "headless/Networker.h"
#include "schema/DungeonManager.h"
#include "schema/GameMessageManager.h"
#include "schema/RoomManager.h"
#include "shared/activities/ServerSwitchManager.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "tests/LoggedIn.h"

using namespace PromotionCenterManager;

namespace {

// 1'700'006'400 is 19676 full days of 86400 seconds, so it is midnight in UTC and 12 * hour after
// it is 12:00.
constexpr int64_t midnight = 1'700'006'400, hour = 3600;
constexpr std::string_view panel = "TimedBattle", strip = "MainMenuPanelDy";

struct FestivalBattle : InGame {
  FestivalBattle() {
    at(11 * hour);
    opens({100});
    ServerSwitchManager::setSwitch(31, true);
    table("Item", "ID Name\n5 Potion\n6 Shield");
    // Each row holds the milestone's index, the fights it takes, an item and its count. Milestones
    // 1, 2 and 3 take 1, 3 and 5 fights, and the second gives two items.
    table("DungeonBaseNew", "ID ConqItem\n1600004 [[1,1,5,2],[2,3,6,4],[2,3,5,1],[3,5,6,9]]");
  }
  // Both clocks have to move together, and the tick lets the feature notice the new time.
  void at(int64_t second) {
    const auto now = double(midnight + second);
    timer::set_cur_ser_time(now);
    headless::clock::set(now);
    tick();
  }
  void runs(int64_t end = 48 * hour) {
    receive(msg::GS2U_sendActivityBaseList{
        0,
        {{.m_id = 70,
          .m_type = 6,
          .m_teamName = "Lanterns",
          .m_endTime = midnight + end,
          .m_interval_list = {{12 * hour, 13 * hour}, {20 * hour, 21 * hour}}}}});
    tick(1);
  }
  void stands(int64_t entries, int64_t fights, List<int64_t> taken = {}, int64_t result = 0) {
    receive(msg::GS2U_DungeonLoveRet{
        .m_result = result,
        .m_dungeonID = 1600004,
        .m_enterCount = entries,
        .m_fightCount = fights,
        .m_indexList = taken});
    tick(1);
  }
  // Searches the printed screen for the label with its mark. It is also false when the entry is
  // missing altogether, so a test that means "there but not red" has to make sure of the entry
  // itself.
  static bool isRed() { return headless::show().find("[Festival battle] (!)") != std::string::npos; }
};

TEST_F(FestivalBattle, TellsItsHours) {
  EXPECT_EQ(festivalBattle::openingHours(false), "");
  runs();
  EXPECT_EQ(festivalBattle::openingHours(true), "12:00-13:00    20:00-21:00");
  // With false, the next interval to begin is told, not the running one: 12:30 gives 20:00-21:00.
  // During the last one, up to 21:00 sharp, there is none; at 22:00 it starts over with the first.
  const std::pair<int64_t, std::string_view> cases[] = {
      {11 * hour, "12:00-13:00"},
      {12 * hour + 1800, "20:00-21:00"},
      {15 * hour, "20:00-21:00"},
      {20 * hour + 1800, ""},
      {21 * hour, ""},
      {22 * hour, "12:00-13:00"}};
  for (const auto& [second, text] : cases) {
    at(second);
    EXPECT_EQ(festivalBattle::openingHours(false), text) << second;
  }
}

TEST_F(FestivalBattle, IsTheOneThatRuns) {
  const msg::ActivityBaseRecord runs{.m_id = 70, .m_type = 6, .m_endTime = midnight + 48 * hour},
      next{.m_id = 71, .m_type = 6, .m_startTime = midnight + 72 * hour, .m_endTime = midnight + 96 * hour};
  receive(msg::GS2U_sendActivityBaseList{0, {runs, next}});
  tick();
  EXPECT_EQ(sent<msg::U2GS_GetDungeonLoveInfo>().m_activeID, 70);
  EXPECT_TRUE(sentNothing()) << "the standing in the next one would take its place";
  EXPECT_EQ(festivalBattleId(), 70);
  at(72 * hour);
  EXPECT_EQ(festivalBattleId(), 71);

  // Both run until hour 96, so from hour 86 on they overlap. The one that began later wins.
  receive(msg::GS2U_sendActivityBaseList{
      0,
      {next,
       {.m_id = 72, .m_type = 6, .m_startTime = midnight + 86 * hour, .m_endTime = midnight + 96 * hour}}});
  tick();
  forgetSent();
  at(86 * hour);
  tick();
  EXPECT_EQ(sent<msg::U2GS_GetDungeonLoveInfo>().m_activeID, 72)
      << "the entries into the last one don't count there";
}

TEST_F(FestivalBattle, CountsForItselfAlone) {
  auto told = [](int64_t id, int64_t from, int64_t until) {
    return msg::ActivityBaseRecord{
        .m_id = id,
        .m_type = 6,
        .m_startTime = midnight + from * hour,
        .m_endTime = midnight + until * hour,
        .m_interval_list = {{0, 1}, {2, 24 * hour}}};
  };
  // 71 lies inside 70, and 72 comes after a gap. At 12:00 the inner one takes over, a second after
  // 13:00 the outer one is back, and a second after 14:00, when none is running, the coming 72
  // already counts.
  receive(msg::GS2U_sendActivityBaseList{0, {told(70, 0, 14), told(71, 12, 13), told(72, 16, 18)}});
  tick();
  // Not an idle call: sent throws if there was no such request, and it takes this one off the
  // record before the loop looks for the next.
  sent<msg::U2GS_GetDungeonLoveInfo>();
  stands(2, 3);
  EXPECT_TRUE(isRed());
  for (const auto& [begins, id] : {std::pair{12 * hour, 71}, {13 * hour + 1, 70}, {14 * hour + 1, 72}}) {
    at(begins);
    tick(1);
    EXPECT_FALSE(isRed()) << "of what the player has done in the one before " << id;
    EXPECT_EQ(sent<msg::U2GS_GetDungeonLoveInfo>().m_activeID, id);
    // No entries are left, but one fight reaches milestone 1, so the dot comes from the reward
    // alone.
    stands(0, 1);
    EXPECT_TRUE(isRed()) << id;
  }
}

TEST_F(FestivalBattle, IsRedWhileThereAreEntriesOrRewards) {
  runs();
  EXPECT_EQ(sent<msg::U2GS_GetDungeonLoveInfo>().m_activeID, 70);
  stands(2, 0);
  EXPECT_FALSE(isOpen(panel));  // the player hasn't asked for it
  EXPECT_FALSE(isRed());
  // Tries both edges of the evening, the later one first: at 21:00 sharp entries no longer make it
  // red, at 20:00 sharp they do.
  at(21 * hour);
  tick(1);
  EXPECT_FALSE(isRed());
  at(20 * hour);
  tick(1);
  EXPECT_TRUE(isRed());
  stands(0, 0);
  EXPECT_FALSE(isRed());
  // Three fights reach milestones 1 and 2. With only the first taken the dot stays; with both
  // taken it goes, because milestone 3 takes five.
  stands(0, 3, {1});
  EXPECT_TRUE(isRed());
  stands(0, 3, {1, 2});
  EXPECT_FALSE(isRed());
  at(49 * hour);
  tick(1);
  EXPECT_EQ(headless::show().find("Festival battle"), std::string::npos);
  EXPECT_EQ(festivalBattleId(), 0);
}

TEST_F(FestivalBattle, RewardsFightsAndLeadsToTheRooms) {
  runs();
  stands(2, 3, {1});
  forgetSent();
  press(strip, "Festival battle");
  EXPECT_EQ(sent<msg::U2GS_GetDungeonLoveInfo>().m_activeID, 70);
  stands(2, 3, {1});
  // The first reward is already taken and the third is two fights away, so neither button can be
  // pressed.
  for (auto other : {"Milestones/0/Btn_Take", "Milestones/2/Btn_Take"}) EXPECT_ANY_THROW(press(panel, other));
  press(panel, "Milestones/1/Btn_Take");
  // Buttons count from 0 but the server's indexes from 1, so button 1 asks for reward 2.
  EXPECT_EQ(sent<msg::U2GS_GainConqAward>().m_conqIndex, 2);
  receive(msg::GS2U_GainConqAwardResult{.m_index = 2, .m_dungeonID = 1600004});
  EXPECT_EQ(sent<msg::U2GS_GetDungeonLoveInfo>().m_activeID, 70);
  EXPECT_TRUE(headless::net::isWaiting()) << "until the new state is there";
  stands(2, 3, {1, 2});
  press("CommonAnim", "BG");

  press(panel, "Btn_Rooms");
  EXPECT_EQ(sent<msg::U2GS_EnterDungeonLoveRoom>().m_dungeonID, 1600004);
  receive(msg::GS2U_RoomShortInfo{.m_mapAI = 16, .m_dungeonID = 1600004});
  receive(msg::GS2U_EnterDungeonLoveRoomRet{});
  EXPECT_FALSE(isOpen(panel));
  press("TimedSquardPanel", "Btn_Quit");
  // Quitting the room first asks for the standing, and the panel returns only with the answer.
  sent<msg::U2GS_GetDungeonLoveInfo>();
  stands(2, 3, {1, 2});
  EXPECT_TRUE(isOpen(panel));
}

TEST_F(FestivalBattle, ComesBackOnlyAfterARoomThatItLedTo) {
  runs();
  press(strip, "Festival battle");
  stands(2, 3);
  press(panel, "Btn_Rooms");
  // The room the panel asked for is refused, which must also end the plan to come back. A room
  // reached later by invitation then closes without a request for the standing.
  receive(msg::GS2U_GenErrorNotify{.m_errorCode = 5});
  press(panel, "Btn_Quit");
  forgetSent();
  receive(msg::GS2U_RoomShortInfo{.m_mapAI = 16, .m_dungeonID = 1600004});  // after an invitation
  receive(msg::GS2U_EnterDungeonLoveRoomRet{});
  press("TimedSquardPanel", "Btn_Quit");
  EXPECT_THROW(sent<msg::U2GS_GetDungeonLoveInfo>(), std::logic_error);
}

TEST_F(FestivalBattle, IsLeftWhateverTheServerSays) {
  runs();
  stands(1, 0);
  forgetSent();
  leaveFestivalBattle();
  // Result 5 is a refusal. Leaving ignores it and sends both requests without a word to the
  // player, whereas opening the panel, further down, tells of it and stays shut.
  stands(0, 0, {}, 5);
  sent<msg::U2GS_GetDungeonLoveInfo>();
  EXPECT_EQ(sent<msg::U2GS_RequestEnterMap>().m_mapDataID, 0);
  sent<msg::U2GS_QuitRoom>();
  EXPECT_EQ(floatTexts(), "");
  EXPECT_EQ(festivalBattleEntriesLeft(), 0);
  callFeature("PromotionCenterManager.OpenTimeBattlePanel");  // as the host does
  stands(0, 0, {}, 5);
  EXPECT_NE(floatTexts(), "");
  EXPECT_FALSE(isOpen(panel));
}

struct FestivalFight : LoggedIn {};
TEST_F(FestivalFight, CountsOnceThePlayerIsBack) {
  constexpr int64_t battlefield = 1600004;
  table("Mapsetting", "ID MapAi\n2000000 999\n1600004 16");
  logIn();
  receive(msg::GS2U_sendActivityBaseList{0, {{.m_id = 70, .m_type = 6, .m_endTime = 4'000'000'000}}});
  tick();
  receive(msg::GS2U_DungeonLoveRet{});
  forgetSent();
  auto arrive = [this](int64_t map) {
    enter(map);
    receive(msg::GS2U_EnterMapResult{.m_mapDataID = map});
    tick();
  };
  // Arriving on the battlefield asks for nothing; the standing is of interest on the way out.
  arrive(battlefield);
  EXPECT_THROW(sent<msg::U2GS_GetDungeonLoveInfo>(), std::logic_error);
  // An answer and an error must both let the player out, so the same two requests follow in either
  // round.
  for (const bool isRefused : {false, true}) {  // leaving the map also leaves the room
    DungeonManager::enterOrLeaveMap();
    sent<msg::U2GS_GetDungeonLoveInfo>();
    if (isRefused) receive(msg::GS2U_GenErrorNotify{.m_errorCode = 7});
    else receive(msg::GS2U_DungeonLoveRet{});
    sent<msg::U2GS_RequestEnterMap>();
    sent<msg::U2GS_QuitRoom>();
  }
  // This time the request to leave is still unanswered when the player arrives in the city. The
  // arrival settles it, so the standing that comes afterwards mustn't make the player quit a room.
  DungeonManager::enterOrLeaveMap();
  forgetSent();
  arrive(city);
  EXPECT_EQ(sent<msg::U2GS_GetDungeonLoveInfo>().m_activeID, 70);
  receive(msg::GS2U_DungeonLoveRet{});
  EXPECT_THROW(sent<msg::U2GS_QuitRoom>(), std::logic_error) << "the battle was over by itself";
  // Coming from the city rather than from the battlefield, the player has no new fight to count.
  arrive(city);
  EXPECT_THROW(sent<msg::U2GS_GetDungeonLoveInfo>(), std::logic_error);
}

}  // namespace
