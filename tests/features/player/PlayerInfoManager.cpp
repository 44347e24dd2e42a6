/*
 * Checks that the player's own panels open together from the main menu, that leave closes both,
 * and that the function returned by back(1) opens the info panel again.
 */
#include "features/player/PlayerInfoManager.h"

#include "features/menu/MainMenuManager.h"
#include "tests/Game.h"

namespace {

struct PlayerBase : Game {};

TEST_F(PlayerBase, OpensFromTheMainMenuAndMakesWayForJumps) {
  text("PlayerBasePanel_Hero", "Me");
  MainMenuManager::ShowPanel();
  press("NewMainMenuPanel", "Me");
  EXPECT_TRUE(isOpen("PlayerBasePanel"));
  EXPECT_TRUE(isOpen("PlayerInfoPanle"));
  PlayerInfoManager::leave();
  tick();
  EXPECT_FALSE(isOpen("PlayerBasePanel"));
  EXPECT_FALSE(isOpen("PlayerInfoPanle"));
  PlayerInfoManager::back(1)();
  EXPECT_TRUE(isOpen("PlayerInfoPanle"));
}

}  // namespace
