/*
 * Plays the battlefield of the gods without a server: messages are handed in and buttons pressed,
 * then what the screens show and what was sent is compared. The fixture fills the configuration
 * tables, logs in and opens the functions. A test then opens the main panel or goes into the map
 * with fight(). From there waves, lives and the end reach the panels as messages and engine calls,
 * so their order in a test matters.
 */
#include "features/tournament/GodBattlefieldManager/GodBattlefieldManager.h"

#include "core/Module.h"
#include "headless/Battle.h"
#include "headless/Frame.h"
#include "schema/GodBattlefieldManager.h"
#include "schema/SeatManager.h"
#include "schema/ServerSwitchManager.h"
#include "schema/ServerValueManager.h"
#include "screens/detours.h"
#include "tests/LoggedIn.h"

namespace {

constexpr int64_t gods = 2440001, meadow = 7;

struct GodsBattlefield : LoggedIn {
  GodsBattlefield() {
    table("Mapsetting", "ID MapAi Type\n2000000 999 0\n2440001 39 1\n7 16 1");
    table("globalSetup", "ID Param\nCommon_QuitTime 20");
    table("DungeonBaseNew", "ID MaxTime EntryCond\n2440001 2 [[1,1,70]]");
    table("GodBattleBase", "ID AwardShow CountTime\n2440001 [[0,211],[9,212]] 4");
    // The rows stop at 5 and go on at 7, which lets a test see that the level of wave 7 isn't
    // announced.
    table(
        "GodBattleFight",
        "ID GodLevel FirstAward\n1 0 []\n2 1 [[0,1,211,1,5]]\n3 1 []\n4 2 []\n5 0 [[0,2,11,0,6]]\n7 3 []");
    table("Item", "ID Name\n211 Axe\n212 Bow\n1011 Gem");
    table("GodSystem", "ID Name Open\n1 Sun 1");
    logIn();
    opens({356, 357});
    receive(msg::GS2U_ActivityOpenList{.m_activity_list = {{.m_activityID = 456}}});
    forgetSent();
  }
  // The fighters are kept outside the fixture and would still be there in the next test.
  ~GodsBattlefield() override { headless::fight() = {}; }

  void open() {
    GodBattlefieldManager::openScreen();
    tick();
    forgetSent();
  }
  // Hides LoggedIn::enter(map), so a test that means the map has to name the base class.
  std::string enter() {
    press("DivinePowerBattlefieldMainPanel", "Btn_Enter");
    return floatTexts();
  }
  void entered(int64_t times) {
    receive(
        msg::GS2U_VariantDataSet{.m_variant_type = 2, .m_info_list = {{.m_index = 53, .m_value = times}}});
  }
  // Tells the best wave of earlier fights first, then enters the map; the panel reckons from it
  // what is still to be won.
  void fight(int64_t best = 0) {
    receive(msg::GS2U_DungeonGodInfo{.m_max_wave = best});
    LoggedIn::enter(gods);
  }
  void wave(int64_t number) { receive(msg::GS2U_dungeons_round{number}); }
  std::string info(std::string_view line) { return readAny(str("Info/Waves/", line)); }
  std::string readAny(std::string_view node) {
    constexpr std::string_view panel = "DivinePowerBattlefieldBattlePanel";
    return sees(panel, node) ? read(panel, node) : "";
  }
};

TEST_F(GodsBattlefield, SaysWhyThePlayerMayNotEnter) {
  open();
  EXPECT_EQ(enter(), "Choose a god first.|This function isn't open yet.");
  EXPECT_FALSE(isOpen("DivinePowerBattlefieldMainPanel") && !sentNothing());
  receive(msg::GS2U_divine_god{.m_type = 1, .m_level = 3});
  open();
  EXPECT_EQ(enter(), "");
  // Two presses lead to one request: sent() takes it and nothing is left after it.
  EXPECT_EQ(enter(), "");
  EXPECT_EQ(sent<msg::U2GS_EnterDungeonGod>().m_dungeon_id, gods);
  EXPECT_TRUE(sentNothing());
}

TEST_F(GodsBattlefield, ItsScreenLeadsToTheTournamentOnceBothAreOpen) {
  using namespace GodBattlefieldManager;
  openScreen(tournament);
  tick();
  EXPECT_TRUE(isOpen("DivinePowerBattlefieldMainPanel")) << "the tournament is switched off";
  press("DivinePowerBattlefieldBgPanel", "Btn_Quit");
  tick();
  receive(msg::GS2U_ActivityOpenList{.m_activity_list = {{.m_activityID = 455}}});
  floatTexts();
  bool isBack = false;
  // With 455 listed but not 456 the background panel stays shut. The player is told why, and the
  // callback still runs, so a caller that waits for the way back isn't left hanging.
  openScreen(tournament, [&] { isBack = true; });
  tick();
  EXPECT_FALSE(isOpen("DivinePowerBattlefieldBgPanel"));
  EXPECT_EQ(floatTexts(), "Battlefield of the gods opens at level 60.");
  EXPECT_TRUE(isBack);
}

TEST_F(GodsBattlefield, GoesTwiceADay) {
  receive(msg::GS2U_divine_god{.m_type = 1, .m_level = 3});
  open();
  entered(1);
  EXPECT_EQ(enter(), "");
  // MaxTime is 2, so the second entry uses up the day.
  entered(2);
  EXPECT_EQ(enter(), "You have been there often enough today.");
}

TEST_F(GodsBattlefield, TellsWhatTheNextWavesGive) {
  text("SLTZ_Text18", "{0}");
  text("SLTZ_Text19", "all had");
  text("SLTZ_Text20", "{0} to {1}");
  fight(2);
  EXPECT_FALSE(sees("DivinePowerBattlefieldBattlePanel", "Info/Waves")) << "none has come";
  wave(1);
  EXPECT_EQ(info("Award"), "5");
  // The best wave is 2, at level 1. Wave 3 has level 1 too, so the next gain is level 2 at wave 4.
  // The next first award after wave 2 is that of wave 5.
  EXPECT_EQ(info("Level"), "4 to Flame of the gods") << "the level of the third is had";
  wave(5);
  EXPECT_EQ(info("Award"), "5");
  EXPECT_EQ(info("Level"), "") << "the table ends before the seventh";
  wave(6);
  EXPECT_EQ(info("Award"), "all had");
}

TEST_F(GodsBattlefield, CountsDownToTheNextWave) {
  fight();
  const auto number = [] {
    const std::string all = headless::show();
    // The label and its opening quote take eight characters; the digit after them is the number.
    const size_t at = all.find("Number \"");
    return at == all.npos ? "" : all.substr(at + 8, 1);
  };
  callFeature("FBManager.GS2U_MonsterDeadWave", {0});
  tick(1);
  EXPECT_EQ(number(), "");
  const auto numbers = [&] {
    std::string all;
    for (int second = 0; second < 5; ++second) {
      tick(1);
      all += number() + "|";
    }
    return all;
  };
  detours::cover(0);
  callFeature("FBManager.GS2U_MonsterDeadWave", {1});
  detours::uncover();
  // CountTime is 4, so after one second 3 are left; at zero the number goes away.
  EXPECT_EQ(numbers(), "3|2|1|||");
  tick(0.7);
  callFeature("FBManager.GS2U_MonsterDeadWave", {2});
  EXPECT_EQ(numbers(), "3|2|1|||") << "in whatever part of a second the wave ends";
  callFeature("FBManager.GS2U_MonsterDeadWave", {3});
  // One frame of 2.2 s leaves 1.8 of the 4, shown rounded up as 2.
  headless::runFrame(2.2);
  EXPECT_EQ(number(), "2") << "also if the game has stood still meanwhile";
}

TEST_F(GodsBattlefield, ShowsWhoHasHowMuchLeft) {
  using BattleManager::Fighter;
  fight();
  headless::setFighter({.entity = {1}, .kind = Fighter::self, .life = 1200, .mostLife = 1000});
  headless::setFighter({.entity = {5}, .kind = Fighter::mirror, .life = 333, .mostLife = 1000});
  EXPECT_EQ(read("DivinePowerBattlefieldBattlePanel", "Lives/Own/Text"), "100%");
  EXPECT_EQ(read("DivinePowerBattlefieldBattlePanel", "Lives/Enemy/Text"), "33%");
}

TEST_F(GodsBattlefield, EndsOnce) {
  text("SLTZ_Text21", "{0}");
  fight(2);
  wave(3);
  receive(msg::GS2U_DungeonGodSettleAccounts{.m_wave = 5, .m_score = 40, .m_exp = 6});
  tick();
  EXPECT_EQ(read("DivinePowerBattlefieldResultPanel", "Level"), "Flame of the gods");
  EXPECT_FALSE(sees("DivinePowerBattlefieldResultPanel", "Record"));
  wave(4);
  text("SLTZ_Text17", "{0}");
  EXPECT_EQ(info("Wave"), "Wave 3") << "that comes too late";
  forgetSent();
  // Common_QuitTime is 20: once it has passed, a request for map 0 goes out without a press.
  tick(21);
  EXPECT_EQ(sent<msg::U2GS_RequestEnterMap>().m_mapDataID, 0);
  LoggedIn::enter(meadow);
  // A settlement that arrives in another map opens nothing.
  receive(msg::GS2U_DungeonGodSettleAccounts{.m_wave = 5});
  tick();
  EXPECT_FALSE(isOpen("DivinePowerBattlefieldResultPanel"));
}

}  // namespace
