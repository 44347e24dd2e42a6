/*
 * Plays the boneyard trial against a headless engine: the screens for today's runs and sweeps, and
 * the run itself with its towers, bosses and waves. enter() loads the map and start() tells the
 * state of the run; before that a spot doesn't answer. From then on comes() and hasSouls() change
 * towers and souls, and the tests compare the panels, the requests sent and what was asked of the
 * scene. Several tests let news come late or twice, or lose the connection in between, since the
 * state has to outlast that.
 */
#include "features/trials/boneyard/BoneYardManager.h"

#include <regex>

#include "core/Module.h"
#include "core/timer.h"
#include "headless/EngineFlaws.h"
#include "headless/GameStates.h"
#include "schema/BoneYardManager.h"
#include "schema/DungeonHubManager.h"
#include "schema/DungeonManager.h"
#include "shared/activities/ServerSwitchManager.h"
#include "shared/dungeons/hub/DungeonHubManager/DungeonHubManager.h"
#include "shared/player/Currencies.h"
#include "tests/Game.h"

namespace {

using namespace BoneYardManager;

struct BoneYard : InGame {
  BoneYard() {
    table(
        "DungeonBaseNew",
        "ID EntryCond ShowItem CleanItem\n2120001 [[0,1,50]] [[0,11],[1004,4001],[1001,4002]] [[7077,1]]");
    // Consume at a level is the price of the next one: 100 builds an Archer, 150 raises it to
    // level 2, and the 0 there means that it can't be raised further. What was spent is their sum,
    // 250 at level 2.
    table(
        "TowerDef",
        "ID Level Icon Name Des Consume\n1 0 bow Archer towerOfArchers 100\n1 1 bow Archers towerOfArchers "
        "150\n"
        "1 2 bow Longbows towerOfLongbows 0\n2 0 fire Flames towerOfFlames 80");
    // The second number is the price of a boss, 20 in wave 1 and 30 in wave 2.
    table("TowerDefPro", "ID CallBossConsume\n1 [0,20]\n2 [0,30]");
    table(
        "Item",
        "ID Name ItemType DetailedType Character\n1 Bone 1 2 0\n2 Horn 1 1 0\n3 Claw 2 9 0\n"
        "4 Eye 1 1 3\n5 Sword 0 0 0\n1011 Diamonds 0 0 0");
    text("GhostDes17", "{0} souls");
    text("GhostDes15", "A boss costs {0}.");
    text("soulTipsDesc02", "Boss ({0})");
    text("FuBenText024", "{0}/{1}");
  }
  // Half a second is enough for the map to load, unless a test sets engineFlaws.mapSeconds.
  void enter() {
    receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = mapID});
    tick(0.5);
  }
  void start(const msg::BoneYardRun& run) { receive(msg::GS2U_BoneYardBaseInfo{.m_base = run}); }
  void comes(const msg::DefTower& tower) { receive(msg::GS2U_BoneYardBaseUpdate_Tower{.m_towers = {tower}}); }
  void hasSouls(int64_t souls) { receive(msg::GS2U_BoneYardBaseUpdate_Soul{.m_soul = souls}); }
};

TEST_F(BoneYard, WhoeverLacksDiamondsForAllRunsLeavesTheWholeHub) {
  table("globalSetupText", "ID Param2\nGrfb_sd [[0,0]]");
  // 7077 has no way to get it, while 1011 has way 7, which Jump leads to function 182. Its screen,
  // PlayerBasePanel, takes the place of the hub until it's quit.
  table("Item", "ID Name GetWay\n7077 Ticket []\n1011 Diamonds [7]");
  table("Jump", "ID OpenAction\n7 182");
  opens({185, 182});
  ServerSwitchManager::setSwitch(63, true);
  DungeonHubManager::openHubTab(DungeonHubManager::boneYardTrial);
  tick();
  receive(msg::GS2U_ActiveExtendDungeonInfo{});
  receive(msg::GS2U_DungeonBoneYardInfoRet{.m_max_count = 2});
  press("DemonicHuntingPanel", "Btn_SweepAll");
  tick();
  press("NewConfirm", "Buttons/1");
  tick();
  press("GainWayPanel", "Btn_Go");
  tick();
  EXPECT_FALSE(isOpen("AcquireMainPanel"));
  press("PlayerBasePanel", "Btn_Quit");
  tick();
  EXPECT_TRUE(isOpen("AcquireMainPanel"));
}

TEST_F(BoneYard, WhoeverLacksATicketComesBackToTheSameSweep) {
  table("Item", "ID Name GetWay\n7077 Ticket [7]");
  table("Jump", "ID OpenAction\n7 182");
  opens({185, 182});
  ServerSwitchManager::setSwitch(63, true);
  DungeonHubManager::openHubTab(DungeonHubManager::boneYardTrial);
  tick();
  receive(msg::GS2U_ActiveExtendDungeonInfo{});
  receive(msg::GS2U_DungeonBoneYardInfoRet{.m_max_count = 2});
  BoneYardSweepPanel.Open(0);
  tick();
  // The number lowered here must still read 1 after the detour, with the main panel open as well.
  press("DemonicHuntingSweepPanel", "Less");
  press("DemonicHuntingSweepPanel", "Btn_Sure");
  tick();
  press("GainWayPanel", "Btn_Go");
  tick();
  press("PlayerBasePanel", "Btn_Quit");
  tick();
  EXPECT_EQ(read("DemonicHuntingSweepPanel", "Bosses/Text"), "1");
  EXPECT_TRUE(isOpen("DemonicHuntingPanel"));
}

TEST_F(BoneYard, ATowerIsBuiltRaisedAndRemoved) {
  enter();
  stepOnto(3);
  tick();
  EXPECT_FALSE(isOpen("TowerListPanel")) << "before the run";
  start({.m_soul = 90});
  stepOnto(3);
  tick();
  // 90 souls are short of the 100 for the first tower; exactly 100, below, are enough.
  press("TowerListPanel", "Towers/0/Icon/TowerItem/Image1");
  EXPECT_EQ(floatTexts(), "You don't have enough souls.");
  hasSouls(100);
  press("TowerListPanel", "Towers/0");
  auto built = sent<msg::U2GS_CreateDefTower>();
  EXPECT_EQ(built.m_id, 1);
  EXPECT_EQ(built.m_index, 3);
  receive(msg::GS2U_CreateDefTowerRet{});
  EXPECT_FALSE(isOpen("TowerListPanel"));

  comes({.m_index = 3, .m_id = 1, .m_lv = 1, .m_monster_uid = 900});
  // Read and dropped, so that the next comparison sees what the 150 souls cause.
  askedOfScene();
  hasSouls(150);
  EXPECT_EQ(askedOfScene(), "ShowUpLevelVfx 3 true|");
  stepOnto(3);
  // 901 is no tower of this run, so nothing opens; 900 is the m_monster_uid of the one on spot 3.
  callFeature("DemonicHuntingManager.OnMonsterSelect", {901});
  tick();
  EXPECT_FALSE(isOpen("TowerListPanel"));
  EXPECT_FALSE(isOpen("TowerOpentionPanel"));
  callFeature("DemonicHuntingManager.OnMonsterSelect", {900});
  tick();
  EXPECT_EQ(read("TowerOpentionPanel", "Spent"), "100 souls");
  EXPECT_EQ(read("TowerOpentionPanel", "Next"), "towerOfLongbows");
  press("TowerOpentionPanel", "Btn_LevelUp");
  EXPECT_EQ(sent<msg::U2GS_DefTowerAddLv>().m_index, 3);
  receive(msg::GS2U_DefTowerAddLvRet{});
  // The answer alone brings the panel to 100 + 150. The update of the tower follows and takes the
  // mark from the spot.
  EXPECT_EQ(read("TowerOpentionPanel", "Spent"), "250 souls");
  EXPECT_FALSE(sees("TowerOpentionPanel", "Btn_LevelUp"));
  comes({.m_index = 3, .m_id = 1, .m_lv = 2, .m_monster_uid = 900});
  EXPECT_EQ(askedOfScene(), "ShowUpLevelVfx 3 false|") << "it has grown up";

  press("TowerOpentionPanel", "Btn_Remove");
  EXPECT_EQ(sent<msg::U2GS_DefTowerDel>().m_index, 3);
  receive(msg::GS2U_DefTowerDelRet{});
  EXPECT_FALSE(isOpen("TowerOpentionPanel"));
  comes({.m_index = 3});
  EXPECT_FALSE(towerAt(3));
}

TEST_F(BoneYard, ArrowsPointToTheSpotsUntilATowerStandsAlsoAfterALostConnection) {
  for (bool pointed : {true, false}) {
    enter();
    start({.m_soul = 100});
    if (!pointed) comes({.m_index = 3, .m_id = 1, .m_lv = 1, .m_monster_uid = 900});
    tick(2);
    EXPECT_EQ(askedOfScene().find("ShowGuidVfx") != std::string::npos, pointed);
    hasSouls(150);
    askedOfScene();
    headless::loseConnection();
  }
  // start() isn't called again: tower and souls are kept from before, and the mark is asked for
  // anew because the scene was loaded anew.
  enter();
  tick(2);
  EXPECT_NE(askedOfScene().find("ShowUpLevelVfx 3 true"), std::string::npos) << "it can be raised";
}

TEST_F(BoneYard, TheAnswerAboutOneSpotHidesNotTheTowersForTheNext) {
  enter();
  start({.m_soul = 500});
  stepOnto(3);
  tick();
  press("TowerListPanel", "Towers/0");
  stepOnto(4);
  tick();
  // It answers the request for spot 3 while the list is already open for spot 4.
  receive(msg::GS2U_CreateDefTowerRet{});
  EXPECT_TRUE(isOpen("TowerListPanel"));
  press("TowerListPanel", "Towers/0");
  receive(msg::GS2U_CreateDefTowerRet{});
  EXPECT_FALSE(isOpen("TowerListPanel"));
}

TEST_F(BoneYard, TheMapShowsAllSpots) {
  enter();
  start({.m_soul = 150, .m_towers = {{.m_index = 2, .m_id = 1, .m_lv = 1, .m_monster_uid = 900}}});
  press("GhostBattlePanel", "Btn_Build");
  // Spots counts from 0 and m_index from 1, so Spots/1 is the tower of index 2. Raising it takes
  // 150 souls.
  EXPECT_TRUE(sees("GhostBuildPanel", "Spots/1/Tower/CanGrow"));
  hasSouls(90);
  EXPECT_FALSE(sees("GhostBuildPanel", "Spots/1/Tower/CanGrow"));
  EXPECT_FALSE(sees("GhostBuildPanel", "Spots/0/Btn_Build"));
  hasSouls(100);
  press("GhostBuildPanel", "Spots/16/Btn_Build");
  press("GhostBuildPanel", "Spots/1/Tower");
  tick();
  EXPECT_TRUE(isOpen("TowerListPanel"));
  EXPECT_EQ(read("TowerOpentionPanel", "Name"), "Archers");
  for (int i = 0; i < 3; ++i) back();
  press("GhostBattlePanel", "Info/Towers/1/TowerItem/Image1");
  tick();
  EXPECT_EQ(read("towerTips", "Name"), "Flames");
}

TEST_F(BoneYard, TheNextWaveIsCountedDownAlsoIfItWasToldAheadOfTheScreen) {
  constexpr int64_t fights = 2, fromNow = 1, fromStart = 2;
  text("{0}秒后刷新下一波怪物", "Wave in {0}");
  for (auto [from, tip] : {std::pair(fromNow, "Wave in 22"), {fromStart, "Wave in 12"}}) {
    // The map takes 8 s, and the messages come while it loads. The fight began 10 s ago: 30 from
    // now leave 22 after loading, 30 from the start leave 12.
    headless::engineFlaws.mapSeconds = 8;
    receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = mapID});
    receive(msg::GS2U_dungeons_map_state{fights, int64_t(timer::time()) - 10});
    receive(msg::GS2U_dungeons_round_next{from, 30});
    tick(8);
    headless::engineFlaws = {};
    tick();
    // The tip has to wait for the engine's battle screen, which is there from this call on.
    callFeature("HostInfoToScript.OnBattleUIInited");
    EXPECT_NE(headless::show().find(tip), std::string::npos) << headless::show();
  }
}

TEST_F(BoneYard, WhatComesNextIsCountedDownWheneverItIsTold) {
  constexpr int64_t prepares = 1, fights = 2, ended = 3, fromNow = 1;
  text("{0}秒后开始战斗", "Fight in {0}");
  text("{0}秒后刷新下一波怪物", "Wave in {0}");
  auto shows = [](std::string_view tip) { return headless::show().find(tip) != std::string::npos; };
  // The state carries a point in time, not a duration: for prepares it's when the fight begins.
  auto state = [this](int64_t state, int64_t left) {
    receive(msg::GS2U_dungeons_map_state{state, int64_t(timer::time()) + left});
    tick();
  };
  enter();  // the engine's screen is there by now
  state(prepares, 20);
  EXPECT_TRUE(shows("Fight in 20")) << headless::show();
  press("GhostBattlePanel", "Btn_Start");
  tick();
  press("NewConfirm", "Buttons/1");
  sent<msg::U2GS_BoneYardStartImmediacy>();
  state(fights, 0);
  EXPECT_FALSE(shows("Fight in"));
  receive(msg::GS2U_dungeons_round_next{fromNow, 30});
  receive(msg::GS2U_BoneYardStartImmediacyRet{});
  EXPECT_TRUE(shows("Wave in 30")) << "the news came ahead of the answer";
  // No news follows the lost connection, so the countdown has to come from what was kept.
  headless::loseConnection();
  enter();
  EXPECT_TRUE(shows("Wave in 30")) << "the fight goes on";
  state(ended, 10);
  EXPECT_FALSE(shows("Wave in")) << "no wave comes any more";
}

TEST_F(BoneYard, EachWaveMayHaveABoss) {
  enter();
  start({});
  EXPECT_EQ(read("GhostBattlePanel", "Btn_CallBoss"), "Boss (10)");
  press("GhostBattlePanel", "Btn_CallBoss");
  EXPECT_EQ(floatTexts(), "No boss can be called before the fight has begun.");
  auto wave = [&](int64_t wave, bool called) {
    receive(msg::GS2U_BoneYardBaseUpdate_Batch{.m_batch = wave, .m_is_call_boss = called});
  };
  receive(msg::GS2U_MonsterTotalWave{.m_wave = 8});
  // Wave 1 is told twice, first without and then with its boss. It's announced once, and the boss
  // takes one of the 10 calls.
  wave(1, false);
  wave(1, true);
  EXPECT_EQ(floatTexts(), "Wave 1 is coming. Build towers against it.");
  EXPECT_EQ(read("GhostBattlePanel", "Btn_CallBoss"), "Boss (9)");
  EXPECT_EQ(read("GhostBattlePanel", "Info/Batch"), "1/8");
  summonBoss();
  EXPECT_EQ(floatTexts(), "Only one boss can be called in each wave.");
  callsEveryBoss() = true;
  wave(2, false);
  EXPECT_EQ(sent<msg::U2GS_BoneYardCallBoss>().m_batch, 2);
  headless::loseConnection();
  enter();
  // After a lost connection the choice holds, even with the run told anew. Entering once more
  // without such a loss is a new run and clears it.
  start({.m_batch = 2});
  EXPECT_TRUE(callsEveryBoss()) << "the run goes on";
  enter();
  EXPECT_FALSE(callsEveryBoss());
}

TEST_F(BoneYard, ABossCostsWhatTheWaveAsks) {
  enter();
  start({});
  receive(msg::GS2U_dungeons_map_state{.m_state = 2});
  auto wave = [this](int64_t wave) { receive(msg::GS2U_BoneYardBaseUpdate_Batch{.m_batch = wave}); };
  receive(msg::GS2U_MonsterTotalWave{.m_wave = 8});
  wave(1);
  press("GhostBattlePanel", "Btn_CallBoss");
  tick();
  // The open question was asked at the price of 20. Wave 2 asks 30, so a yes to the old one sends
  // nothing and brings a new question; the next yes sends the call for wave 2.
  wave(2);
  forgetSent();
  press("NewConfirm", "Buttons/1");
  tick();
  EXPECT_TRUE(sentNothing()) << "the price has changed";
  EXPECT_TRUE(read("NewConfirm", "Content").starts_with("A boss costs 30."));
  press("NewConfirm", "Buttons/1");
  EXPECT_EQ(sent<msg::U2GS_BoneYardCallBoss>().m_batch, 2);
}

TEST_F(BoneYard, TheRunsOfTodayAreFoughtOrSwept) {
  BoneYardMainPanel.Open();
  sent<msg::U2GS_DungeonBoneYardInfo>();
  receive(msg::GS2U_DungeonBoneYardInfoRet{.m_max_count = 2});
  EXPECT_EQ(read("DemonicHuntingPanel", "Text_Count"), "<color=#00C800FF>2/2</color>");
  press("DemonicHuntingPanel", "Btn_Challenge");
  sent<msg::U2GS_EnterBondYard>();

  press("DemonicHuntingPanel", "Btn_Sweep");
  tick();
  press("DemonicHuntingSweepPanel", "Btn_Sure");
  EXPECT_FALSE(isOpen("DemonicHuntingSweepPanel"));
  EXPECT_TRUE(sentNothing()) << "without a ticket";
  tick();
  back();
  own(7077, 1);
  // 30 + 9 is 39, one less than two bosses at 20 each. Both kinds of diamonds count together, so
  // 10 instead of 9 further down is just enough.
  money(CurrencyType::boundDiamonds, 30);
  money(CurrencyType::diamonds, 9);
  auto sweep = [&] {
    BoneYardSweepPanel.Open(0);
    tick();
    press("DemonicHuntingSweepPanel", "Btn_Sure");
  };
  sweep();
  EXPECT_EQ(sent<msg::U2GS_BoneYardMopUp>().m_call_boss_num, 0);
  receive(msg::GS2U_BoneYardMopUpRet{{.m_err_code = 5}});
  EXPECT_TRUE(floatTexts().ends_with(": 5"));  // without a text for the error its code shows
  EXPECT_EQ(counts().left(), 2);
  BoneYardSweepPanel.Open(0);
  tick();
  // The box is ticked in this panel and holds for the one that sweep() opens next.
  press("DemonicHuntingSweepPanel", "Tog_Bosses");
  sweep();
  EXPECT_TRUE(sentNothing()) << "two bosses cost 40";
  tick();
  back();
  money(CurrencyType::diamonds, 10);
  sweep();
  EXPECT_EQ(sent<msg::U2GS_BoneYardMopUp>().m_call_boss_num, 2);
  receive(msg::GS2U_BoneYardMopUpRet{});
  EXPECT_EQ(counts().left(), 1);
  // One run is left for two results; the second must not bring the count below 0.
  receive(msg::GS2U_BoneYardResult{});
  receive(msg::GS2U_BoneYardResult{});
  EXPECT_EQ(counts().left(), 0);

  press("DemonicHuntingPanel", "Btn_Challenge");
  EXPECT_TRUE(sentNothing());
  // Runs bought for another dungeon don't count. One for this map makes 0 + 1 left of 2 + 1.
  receive(msg::GS2U_buyDungeonFightCountResult{.m_dungeonID = 1, .m_times = 1});
  receive(msg::GS2U_buyDungeonFightCountResult{.m_dungeonID = mapID, .m_times = 1});
  EXPECT_EQ(read("DemonicHuntingPanel", "Text_Count"), "<color=#00C800FF>1/3</color>");
  BoneYardMainPanel.Close();
  // m_times adds to what is there, also with the panel shut: 1 + 2 is 3.
  receive(msg::GS2U_buyDungeonFightCountResult{.m_dungeonID = mapID, .m_times = 2});
  EXPECT_EQ(counts().left(), 3) << "whatever shows by then";

  BoneYardMainPanel.Open();
  forgetSent();
  // Past midnight the open panel asks for the count again by itself.
  tick(double(timer::secondsToMidnight()) + 11);
  sent<msg::U2GS_DungeonBoneYardInfo>();
}

TEST_F(BoneYard, ItsScreensTellWhatItGives) {
  enter();
  press("GhostBattlePanel", "Btn_Rewards");
  sent<msg::U2GS_BoneYardShowAwardGeted>();
  receive(msg::GS2U_BoneYardShowAwardGetedRet{
      .m_items = {{1, 1}, {2, 1}, {3, 1}, {4, 1}},
      .m_coins = {{11, 5}},
      .m_eqs = {{.m_item_id = 5, .m_count = 1, .m_cfg_id = 5}}});
  const std::regex tags("<[^>]*>");
  // A higher ItemType comes first, then a lower DetailedType, then a higher Character: Claw has
  // type 2, Eye and Horn have detail 1 with Character 3 and 0, and Bone has detail 2. Coins and
  // equipment follow, coin 11 as item 1011.
  EXPECT_EQ(
      std::regex_replace(column("GhostGetItemPanel", "Got", "Name"), tags, ""),
      "Claw|Eye|Horn|Bone|Diamonds|Sword");
  back();
  press("GhostBattlePanel", "Info/Btn_Help");
  press("GhostBattleRecommendPanel", "Btn_Right");
  // Two steps from the first page reach the third and last, where the button to the right goes
  // away.
  press("GhostBattleRecommendPanel", "Btn_Right");
  EXPECT_FALSE(sees("GhostBattleRecommendPanel", "Btn_Right"));
  EXPECT_TRUE(sees("GhostBattleRecommendPanel", "Dots/2/On"));
}

}  // namespace
