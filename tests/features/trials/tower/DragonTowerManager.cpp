/*
 * Drives the dragon tower through a simulated game. The fixture fills the tables with a tower of
 * three floors, pass() plays the server's report of how far the player has come, and the tests
 * then read the manager's answers or press buttons on its panels. What the player asks of the
 * server is checked through the recorded messages. Panels load over a tick, so most tests call
 * tick() between opening one and using it.
 */
#include "features/trials/tower/DragonTowerManager.h"

#include "core/Module.h"
#include "schema/DragonTowerManager.h"
#include "schema/ServerValueManager.h"
#include "shared/dungeons/hub/DungeonHubManager/DungeonHubManager.h"
#include "shared/screens/gates.h"
#include "tests/Game.h"

namespace {

using namespace DragonTowerManager;

struct DragonTower : InGame {
  DragonTower() {
    // OpenNext chains the floors: 840001 leads to 840002 and that to 840003, whose [0] ends the
    // tower. Stairs asks for 90 where the other two ask for 30, and it alone has an Unlock entry.
    table(
        "DungeonBaseNew",
        "ID Type DungeonName RecommendGod EntryCond OpenNext Unlock\n"
        "840001 24 Gate 501 [[1,3,103103],[1,1,30]] [840002] []\n"
        "840002 24 Stairs 502 [[1,1,90]] [840003] [[1,7]]\n"
        "840003 24 Roof 0 [[1,1,30]] [0] []");
    table("DungeonChapter", "Type Chapter DunInitID\n24 1 [840001]");
    table("DragonBaseNew", "ID Type Name\n501 1 Ember");
  }
  // The value holds the ID of the last floor passed, not its number: pass(2) sends 840002. For a
  // player who has passed none it must be a plain 0, not 840000.
  void pass(int64_t floor) {
    receive(
        msg::GS2U_VariantDataSet{.m_variant_type = 1, .m_info_list = {{119, floor ? 840000 + floor : 0}}});
  }
};

TEST_F(DragonTower, FloorsFollowEachOther) {
  // Past the roof there is no next ID, so nextFloor() gives 0, while the number still counts on to
  // 4.
  struct {
    int64_t passed, next, number;
  } const floors[] = {{0, 840001, 1}, {1, 840002, 2}, {2, 840003, 3}, {3, 0, 4}};
  for (const auto& [passed, next, number] : floors) {
    pass(passed);
    EXPECT_EQ(nextFloor(), next) << passed;
    EXPECT_EQ(nextFloorNumber(), number);
    EXPECT_EQ(floorsPassed(), passed);
  }
  // climbFrom gives something callable only where another floor follows: 840003 is the last and 99
  // is in no table. From 840001 the call enters 840002.
  EXPECT_FALSE(climbFrom(840003));
  EXPECT_FALSE(climbFrom(99));
  climbFrom(840001)();
  EXPECT_EQ(sent<msg::U2GS_EnterRuneTower>().m_dungeonID, 840002);
}

TEST_F(DragonTower, ThePlayerClimbsFromItsScreen) {
  bool back = false;
  openTower([&] { back = true; });
  EXPECT_FALSE(DungeonHubManager::canSwitchTabs()) << "while it loads";
  tick();
  EXPECT_TRUE(DungeonHubManager::canSwitchTabs());
  EXPECT_EQ(read("DragonTowerPanel", "Floor/Name"), "Gate");
  press("DragonTowerPanel", "Btn_Challenge");
  EXPECT_EQ(sent<msg::U2GS_EnterRuneTower>().m_dungeonID, 840001);
  toggle("DragonTowerPanel", "Tog_Auto");
  EXPECT_TRUE(climbsOn());
  press("DragonTowerPanel", "Btn_Quit");
  EXPECT_TRUE(back);

  // With floor 1 passed the next is 840002, whose condition of 90 stops the challenge before a
  // message goes out.
  pass(1);
  openTower();
  tick();
  press("DragonTowerPanel", "Btn_Challenge");
  EXPECT_TRUE(sentNothing()) << "the level is too low";
  EXPECT_NE(floatTexts(), "");
  press("DragonTowerPanel", "Btn_Rewards");
  EXPECT_EQ(column("DragonTowerPanel_Reward", "Floors", "Name"), "Gate|Stairs|Roof");
  EXPECT_TRUE(sees("DragonTowerPanel_Reward", "Floors/0/Passed"));
  EXPECT_FALSE(sees("DragonTowerPanel_Reward", "Floors/1/Passed"));
  EXPECT_TRUE(sees("DragonTowerPanel_Reward", "Floors/1/Unlocks"));
}

TEST_F(DragonTower, WhoeverGoesForARewardLeavesItsScreenToo) {
  // The way from reward to source runs through three tables: ShowItem names item 178, its GetWay
  // names jump 7, and that needs action 182, which is opened below.
  table("DungeonBaseNew", "ID Type ShowItem\n840001 24 [[0,178]]");
  table("Item", "ID Name GetWay\n178 Pearl [7]");
  table("Jump", "ID OpenAction\n7 182");
  opens({182});
  openTower();
  tick();
  press("DragonTowerPanel", "Btn_Rewards");
  press("DragonTowerPanel_Reward", "Pearl");
  tick();
  goForItemAndBack();
  press("DragonTowerPanel_Reward", "Btn_Quit");
  EXPECT_TRUE(isOpen("DragonTowerPanel"));
}

TEST_F(DragonTower, AFloorOffersTheGodThatHelps) {
  openFight(840001);
  openGodOffer();
  tick();
  EXPECT_EQ(read("DragonBattleInfoPanel", "Info/Name"), "Gate");
  EXPECT_EQ(read("PushDragonPanel", "Name"), "Ember");
  press("PushDragonPanel", "Btn_Quit");
  // The next floor is now 840003, whose RecommendGod is 0, so there is no god to offer.
  pass(2);
  openGodOffer();
  tick();
  EXPECT_FALSE(isOpen("PushDragonPanel"));
}

TEST_F(DragonTower, WhatWasUnlockedShowsOnceAndLeadsOn) {
  int times = 0;
  openUnlocked(840002, [&] { ++times; }, true);
  for (int frame = 0; frame < 4; ++frame) tick();
  EXPECT_TRUE(isOpen("RuneUnlockAnim"));
  tick(4);
  EXPECT_FALSE(isOpen("RuneUnlockAnim"));
  EXPECT_EQ(times, 1);
}

}  // namespace
