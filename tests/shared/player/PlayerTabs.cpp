/*
 * Walks through the player's tabs by presses and direct calls and checks which screens are open
 * afterwards. PlayerTabs::leave() closes the tabs for a jump elsewhere, and what
 * PlayerTabs::back() returns opens a tab again, with the callback it was opened with. The tick()
 * after a step lets screens close or open before they are checked.
 */
#include "shared/player/PlayerTabs.h"

#include "headless/PlayerView.h"
#include "shared/activities/ServerSwitchManager.h"
#include "shared/menu/MainMenuManager.h"
#include "tests/Game.h"

namespace {

struct PlayerBase : Game {};

TEST_F(PlayerBase, OpensFromTheMainMenuAndMakesWayForJumps) {
  text("PlayerBasePanel_Hero", "Me");
  MainMenuManager::showPanel();
  press("NewMainMenuPanel", "Me");
  EXPECT_TRUE(isOpen("PlayerBasePanel"));
  EXPECT_TRUE(isOpen("PlayerInfoPanle"));
  PlayerTabs::leave();
  tick();
  EXPECT_FALSE(isOpen("PlayerBasePanel"));
  EXPECT_FALSE(isOpen("PlayerInfoPanle"));
  // back(1) only hands out the way back to tab 1; the second pair of parentheses walks it.
  PlayerTabs::back(1)();
  EXPECT_TRUE(isOpen("PlayerInfoPanle"));
  press("PlayerInfoPanle", "Btn_Settings");
  tick();
  EXPECT_TRUE(isOpen("GameSettingNewPanel"));
  EXPECT_FALSE(isOpen("PlayerInfoPanle"));
  // The box is toggled twice and must show ticked first, then empty, so the setting starts
  // switched off.
  for (std::string_view row : {"[x] No news across the screen", "[ ] No news across the screen"}) {
    toggle("GameSettingNewPanel", "Setting1");
    tick();
    EXPECT_NE(headless::show().find(row), std::string::npos) << headless::show();
  }
  press("GameSettingNewPanel", "Btn_Quit");
  tick();
  EXPECT_TRUE(isOpen("PlayerInfoPanle"));
}

TEST_F(PlayerBase, StillLeadsBackAfterAVisitElsewhere) {
  int backs = 0;
  PlayerTabs::Open(1, [&] { ++backs; });
  // Taken before leave(), while the tab still has its callback. Leaving must not run that
  // callback, so backs stays 0 until the player closes the restored tab.
  const auto again = PlayerTabs::back(1);
  PlayerTabs::leave();
  tick();
  EXPECT_EQ(backs, 0);
  again();
  back();  // from the tab's own screen
  EXPECT_FALSE(isOpen("PlayerBasePanel"));
  EXPECT_EQ(backs, 1);
}

TEST_F(PlayerBase, StandsInFrontOfThePicturesBehindItsTabs) {
  const std::pair<int64_t, std::string_view> pictures[] = {
      {2, "OrnamentBgPanel"}, {3, "Common3DModelPanel0"}, {4, "Common3DModelPanel0"}};
  for (const auto& [tab, picture] : pictures) {
    opens({PlayerTabs::panel.tab(tab)->definition.functionId});
    // Turns on switches 1 to 899, so the test needn't know which of them a tab hangs on.
    for (int64_t number = 1; number < 900; ++number) ServerSwitchManager::setSwitch(number, true);
    PlayerTabs::Open(tab);
    tick();
    EXPECT_TRUE(isOpen(picture));
    press("PlayerBasePanel", "Btn_Quit");  // only what lies in front can be pressed
    tick();
  }
}

TEST_F(PlayerBase, OpensFromThePortraitAlsoOnceAWayHasLedOutOfIt) {
  MainMenuManager::showPanel();
  PlayerTabs::Open();
  leavingAll({[] {}}).leave();  // such as to the map, where the player goes on fighting
  tick();
  press("PlayerHeadPanel", "Player/Head");
  EXPECT_TRUE(isOpen("PlayerInfoPanle"));
}

}  // namespace
