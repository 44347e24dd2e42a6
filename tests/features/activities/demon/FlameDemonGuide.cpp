/*
 * Tests a practice run of the demon fight that takes place on a map of its own. The fixture fills
 * a few small tables and logs in; each test then enters the map, lets seconds pass with tick and
 * hands in rankings through callFeature, as the host would. Results are read from the host's
 * request list, from open panels and from fight(), which keeps the final ranking and the gains
 * until the map is entered again.
 */
#include "features/activities/demon/FlameDemonGuide.h"

#include "core/Module.h"
#include "features/activities/demon/FlameDemonManager/FlameDemonManager.h"
#include "headless/Battle.h"
#include "schema/StoryDungeonManager.h"
#include "tests/LoggedIn.h"

using FlameDemonManager::fight;

namespace {

constexpr int64_t map = 2910004, square = 2370001, me = 1, tom = 7, anna = 8, id64 = 55;

struct TaughtDemon : LoggedIn {
  TaughtDemon() {
    table("Mapsetting", "ID MapAi MapAi1_Type Type\n2000000 999 0 0\n2910004 1 9 1\n2370001 25 0 1");
    table("MapAISetting", "ID Type AreaShow7\n1 9 3");
    table(
        "globalSetupText",
        "ID Param2\nYanMoYDReward [[0,1,301,0,2],[1004,1,302,0,3],[1005,1,303,0,4]]\n"
        "YanMoYDKILReward [[0,1,311,0,5]]");
    logIn();
    receive(msg::PlayerBaseInfo{
        .m_id = me, .m_name = "Mira", .m_career = 1004, .m_level = 80, .m_battleValue = 1000});
  }
  // Takes the collected requests and leaves the list empty, so a bare call throws away what came
  // before. Only triggers and buffs are kept, which lets tests compare whole strings.
  static std::string asked() {
    std::string all;
    for (const auto& one : std::exchange(headless::scene().hostRequests, {}))
      if (one.starts_with("ActiveTrigger") || one.find("Buff") != one.npos) all += one + "|";
    return all;
  }
  // Rank follows the order of the list, while damage depends on the id alone: Anna has 800 even
  // when she is named last.
  static void ranks(std::initializer_list<int64_t> players) {
    List<msg::DemonHunter> hunters;
    for (int64_t player : players) hunters.push_back({.m_player_id = player, .m_damage = 100 * player});
    callFeature("YanMoGuideManager.SetRankInfo", {500, 2, Value::object(hunters)});
  }
};

TEST_F(TaughtDemon, TheFightBeginsUnlessThePlayerLeaves) {
  FlameDemonGuide::enterMap();
  EXPECT_EQ(sent<msg::U2GS_EnterCopyMap>().m_dungeonID, map);
  enter(map);
  const auto& scene = headless::scene().hostRequests;
  // Has to be counted before asked() empties the list that scene refers to.
  EXPECT_EQ(
      std::ranges::count_if(scene, [](const auto& one) { return one.starts_with("CreateGuidePlayer"); }), 10);
  asked();
  tick(19);
  EXPECT_EQ(asked(), "");
  enter(square);
  // 19 and 5 seconds make 24, more than the 20 that the fight waits for, so leaving the map must
  // have stopped the wait.
  tick(5);
  EXPECT_EQ(asked(), "") << "another map has other triggers";
  enter(map);
  tick(20);
  EXPECT_EQ(
      asked(), "ActiveTrigger 1001|AddLocalBuff 30008|YanmoGuideRobotAddBuff 30008|ActiveTrigger 2005|");
}

TEST_F(TaughtDemon, PlayersTalkOnceAboutEachThing) {
  enter(map);
  callFeature("YanMoGuideManager.SetBossid64", {id64});
  // Rankings are ignored for the first 50 seconds. The player leads in this one, which would
  // otherwise bring trigger 2002.
  tick(50);
  asked();
  ranks({me, tom, anna});
  EXPECT_EQ(asked(), "") << "too early";
  tick(1);
  ranks({tom, me});
  EXPECT_EQ(asked(), "") << "a second of two";
  // Second of three counts where second of two did not. Each ranking is sent twice to show that
  // its trigger comes once.
  ranks({tom, me, anna});
  ranks({tom, me, anna});
  EXPECT_EQ(asked(), "ActiveTrigger 2011|");
  ranks({me, tom});
  ranks({me, tom});
  EXPECT_EQ(asked(), "ActiveTrigger 2002|");

  // Sets the life that the code looks up under the id given to SetBossid64. It must be set before
  // ranks(), since the ranking is what makes the code look.
  auto life = [](int64_t left) { headless::fight().life[id64] = left; };
  // 2401 and 2199 lie just outside the range, and 2400 does not count while Tom leads. With the
  // player in front, 2400 and 2200 together bring a single trigger.
  life(2401), ranks({me});
  life(2199), ranks({me});
  life(2400), ranks({tom, me});
  EXPECT_EQ(asked(), "");
  life(2400), ranks({me});
  life(2200), ranks({me});
  EXPECT_EQ(asked(), "ActiveTrigger 1010|");
  press("BattleScenceTeamPanel", "Btn_Team");
  EXPECT_EQ(column("YanmoOmenRankPanel", "Players/List", "Value1"), "100");
}

TEST_F(TaughtDemon, ItEndsLikeTheRealOne) {
  enter(map);
  ranks({tom, me, anna});
  receive(msg::GS2U_CopyMapSettleAccounts{.m_dungeonType = 1, .m_dungeonID = map, .m_isWin = 1});
  tick();
  EXPECT_TRUE(isOpen("YanmoKillRewardPanel"));
  EXPECT_TRUE(isOpen("YanmoBattleEndPanel"));
  const auto& hunters = fight().end.hunters;
  ASSERT_EQ(hunters.size(), 3);
  // The player keeps the true value of 1000; the others get one within 30 percent of it, here 700
  // to 1300, and a better rank never has the lower value.
  EXPECT_EQ(hunters[1].m_battle_value, 1000);
  EXPECT_GE(hunters[0].m_battle_value, hunters[2].m_battle_value);
  for (const auto& hunter : hunters)
    EXPECT_TRUE(700 <= hunter.m_battle_value && hunter.m_battle_value <= 1300);
  // Of the three entries in YanMoYDReward the one for career 1005 is dropped, as the player's is
  // 1004.
  ASSERT_EQ(fight().gains.size(), 2) << "of the player's career";
  EXPECT_EQ(fight().gains[1].m_itemId, 302);
  tick(1);
  asked();
  loseConnection();
  EXPECT_TRUE(sees("YanmoBattleEndPanel", "Time")) << "it leads out all the same";
  EXPECT_EQ(fight().gains.size(), 2);
  // As long as the wait before a fight, so a countdown that had survived would show here.
  tick(20);
  EXPECT_EQ(asked(), "") << "no other fight begins";

  enter(map);
  EXPECT_TRUE(fight().end.hunters.empty());
  receive(msg::PlayerBaseInfo{.m_id = me, .m_name = "Mira", .m_career = 1004, .m_level = 80});
  ranks({tom});
  receive(msg::GS2U_CopyMapSettleAccounts{.m_dungeonType = 1, .m_dungeonID = map});
  EXPECT_EQ(fight().end.hunters[0].m_battle_value, 10000) << "nobody knows how strong the player is";
}

}  // namespace
