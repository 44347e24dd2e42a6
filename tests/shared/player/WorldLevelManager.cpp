/*
 * Checks which buff a player gets for being a given number of levels behind the world.
 */
#include "shared/player/WorldLevelManager.h"
#include "schema/PlayerInfo.h"
#include "shared/start/SessionManager.h"
#include "tests/Game.h"

namespace {

using WorldLevel = Game;

TEST_F(WorldLevel, WhoIsBehindTheWorldGetsABuff) {
  SessionManager::beginSession();
  table("WorldLvDiff", "ID AddBuff\n5 [[1,90]]\n10 [[2,101],[100,102],[300,103]]");
  struct Case {
    int64_t level, gap, buff;
  };
  // The gap picks the row and the player's level the pair: level 150 has reached 100 but not 300,
  // hence 102. Level 1 reaches no pair of row 10.
  for (auto [level, gap, buff] :
       {Case{150, 10, 102}, {400, 10, 103}, {1, 10, 0}, {150, 99, 102}, {150, 5, 90}, {9, 7, 0}}) {
    receive(msg::PlayerBasePropertyChanged{.m_index = 6, .m_value = level});
    EXPECT_EQ(WorldLevelManager::buffFor(gap), buff) << "level " << level << ", gap " << gap;
  }
}

}  // namespace
