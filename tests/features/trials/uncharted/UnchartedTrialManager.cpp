/*
 * Checks the trials whose kinds open on certain weekdays, with a clock set to a known Wednesday.
 * The fixture supplies the calendar, the order of the kinds and their dungeons; the tests play the
 * server's replies and watch the list, the challenge panel, the red point and the way out after a
 * fight. The day decides much of this, so tests move the server time by one day to see what lapses
 * at midnight.
 */
#include "features/trials/uncharted/UnchartedTrialManager.h"

#include "core/timer.h"
#include "headless/Clock.h"
#include "headless/GameStates.h"
#include "schema/DungeonManager.h"
#include "schema/ServerValueManager.h"
#include "tests/Game.h"

namespace {

using namespace UnchartedTrialManager;

constexpr double wednesday = 1'700'006'400, day = 86400;  // 2023-11-15

struct Uncharted : InGame {
  Uncharted() : InGame(50) {
    // Dun21OpenWeek pairs a kind with a weekday: kinds 2, 5, 7 and 8 open on Wednesday (3), kind 8
    // on Thursday (4) as well, and kind 1 on neither. Fam_Turn pairs a kind with its place in the
    // order, so kind 2 with 9 comes late.
    table(
        "globalSetupText",
        "ID Param2\nDun21OpenWeek [[2,3],[5,3],[7,3],[8,3],[8,4]]\nFam_Turn [[1,1],[2,9],[5,2],[7,3],[8,4]]");
    table(
        "DungeonBaseNew",
        "ID Type DungeonName EntryCond\n2101101 21 Moor [[1,1,10]]\n2102101 21 Fen [[1,1,10]]\n2102102 21 "
        "Bog "
        "[[1,1,10]]\n2105101 21 Peak [[1,1,60]]\n2107101 21 Cave [[1,1,10]]\n2108101 21 Reef [[1,1,10]]");
    headless::clock::set(wednesday);
  }
  // Kind 2 is reported as fought once throughout, so only the count of kind 8 varies between
  // calls.
  void fought(int64_t times) {
    receive(msg::GS2U_CopyMapFightCount{.m_activeExtendFightCountList = {{2, 1}, {8, times}}});
  }
};

TEST_F(Uncharted, KindsThatCanBeEnteredStandAhead) {
  UnchartedTrialPanel.Open({});
  sent<msg::U2GS_ActiveExtendDungeonInfo>();
  receive(msg::GS2U_ActiveExtendDungeonInfo{});
  EXPECT_TRUE(sees("UnchartedTrialPanel", "Nothing")) << "a title alone says nothing";
  receive(msg::GS2U_ActiveExtendDungeonInfo{
      {{.m_type = 1},
       {.m_type = 2, .m_maxFightCount = 1, .m_dungeonList = {{2102101}}},
       {.m_type = 5},
       {.m_type = 7},
       {.m_type = 8}}});
  // Three groups follow one another, and within the first Fam_Turn decides: Cave 3, Reef 4, Fen 9.
  // Peak comes next, open today but asking for 60 when the fixture starts with 50. Moor is last
  // because it is closed, though its turn of 1 is the lowest.
  EXPECT_EQ(column("UnchartedTrialPanel", "Kinds", "Name"), "Cave|Reef|Fen|Peak|Moor");
  press("UnchartedTrialPanel", "Kinds/4");
  EXPECT_FALSE(isOpen("UnchartedTrialChallengePanel")) << "not open today";
  press("UnchartedTrialPanel", "Kinds/2");
  press("UnchartedTrialChallengePanel", "Dungeons/1/Btn_Challenge");
  EXPECT_TRUE(sentNothing()) << "the first one must be won";
  press("UnchartedTrialChallengePanel", "Dungeons/0/Btn_Challenge");
  EXPECT_EQ(sent<msg::U2GS_EnterActiveExtendDungeon>().m_dungeonID, 2102101);
  receive(msg::GS2U_RequestEnterMapResult{.m_result = 9});
  // Kind 2 has no entry for Thursday, so the same button on the panel left open since yesterday
  // must send nothing.
  timer::set_cur_ser_time(wednesday + day);
  press("UnchartedTrialChallengePanel", "Dungeons/0/Btn_Challenge");
  EXPECT_TRUE(sentNothing()) << "midnight has passed";
}

TEST_F(Uncharted, AFreeRunNeedsNoOther) {
  UnchartedTrialPanel.Open({});
  forgetSent();
  // The one fight allowed is already used up in both calls; the third value of the dungeon entry
  // alone decides whether it can be entered again.
  const auto challenge = [&](int64_t free) {
    receive(msg::GS2U_ActiveExtendDungeonInfo{
        {{.m_type = 2, .m_fightCount = 1, .m_maxFightCount = 1, .m_dungeonList = {{2102101, 3, free}}}}});
    UnchartedTrialChallengePanel.Open(2);
    press("UnchartedTrialChallengePanel", "Dungeons/0/Btn_Challenge");
  };
  challenge(0);
  EXPECT_TRUE(sentNothing());
  challenge(1);
  EXPECT_EQ(sent<msg::U2GS_EnterActiveExtendDungeon>().m_dungeonID, 2102101);
}

TEST_F(Uncharted, ShowsRedUntilItWasLookedAtThatDay) {
  fought(0);
  EXPECT_TRUE(isAnyKindRed());
  // Looking at kind 8 is enough to clear the red point, so kind 2, already fought, wasn't adding
  // to it. The look counts for one day, and on Thursday kind 8 is open again and turns red until
  // it is fought.
  markLookedAt(8);
  fought(0);
  EXPECT_FALSE(isAnyKindRed());
  timer::set_cur_ser_time(wednesday + day);
  fought(0);
  EXPECT_TRUE(isAnyKindRed()) << "the last kind too";
  fought(1);
  EXPECT_FALSE(isAnyKindRed());
}

TEST_F(Uncharted, ItsDungeonsLeadToTheCityNotToTheHub) {
  receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = 2370001});
  tick();
  const msg::GS2U_ActiveExtendDungeonFightResult end{.m_dungeonID = 2102101, .m_cur_star = 3};
  receive(end);
  tick();
  press("ChallengeNormalSettlePanel", "Btn_1");
  // Leaving asks for map 0, and the hub's AcquireMainPanel must stay closed.
  EXPECT_EQ(sent<msg::U2GS_RequestEnterMap>().m_mapDataID, 0);
  EXPECT_FALSE(isOpen("AcquireMainPanel"));

  receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = 2000000});
  tick();
  // Emptied first, so that whatever is found afterwards can come only from the late result.
  headless::scene().hostRequests.clear();
  receive(end);
  EXPECT_TRUE(headless::scene().hostRequests.empty()) << "what comes late stops nobody in the city";
}

}  // namespace
