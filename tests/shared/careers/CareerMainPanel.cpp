/*
 * Walks through a tabbed career screen by tab presses, events and the back key, checking after
 * each step which page panel is open. One page is open at a time, and a caller's callback runs on
 * leaving by the quit button or by going back.
 */
#include "core/eventHub.h"
#include "shared/dungeons/DungeonWays/DungeonWays.h"
#include "shared/equipment/EquipScreens.h"
#include "tests/Game.h"
#include "tests/wayFrom.h"

namespace {

struct CharacterTabs : InGame {
  static constexpr std::string_view screen = "ChangeCareerMainPanel";
  CharacterTabs() { opens({44, 54, 79}); }
};

TEST_F(CharacterTabs, EachPageTakesThePlaceOfTheLast) {
  int64_t returns = 0;
  EquipScreens::openCareerPage(1, true, [&] { ++returns; });
  EXPECT_TRUE(isOpen("ActiveCareerPanel"));
  opens({45});
  EXPECT_FALSE(sees(screen, "Tabs/3")) << "nothing stands there";
  press(screen, "Tabs/2");
  EXPECT_TRUE(isOpen("PlayerFashionPanel"));
  EXPECT_FALSE(isOpen("ActiveCareerPanel"));
  press(screen, "Tabs/0");  // too soon after the last press to count
  EXPECT_TRUE(isOpen("PlayerFashionPanel"));
  // Enough time passes here for the next press to count; otherwise Tabs/1 would be ignored like
  // Tabs/0 and the fashion page would stay open.
  tick(0.2);
  press(screen, "Tabs/1");
  EXPECT_FALSE(isOpen("PlayerFashionPanel"));
  // The event counts pages from one and the tabs from zero, so 3 opens the same page as Tabs/2.
  eventHub::emit("ChangeCareerMainPanel_ShowPage", Value::Values{3, true});
  EXPECT_TRUE(isOpen("PlayerFashionPanel"));
  press(screen, "Btn_Quit");
  EXPECT_FALSE(isOpen("PlayerFashionPanel"));
  EXPECT_EQ(returns, 1);

  EquipScreens::openCareerPage(1, true, [&] { ++returns; });
  eventHub::emit("ChangeCareerMainPanel_NeedClose");
  EXPECT_FALSE(isOpen(screen));
  EXPECT_FALSE(isOpen("ActiveCareerPanel"));
  // Closing by the event leaves the callback uncalled.
  EXPECT_EQ(returns, 1);

  EquipScreens::openCareerPage(1, true, [&] { ++returns; });
  back();
  EXPECT_FALSE(isOpen(screen) || isOpen("ActiveCareerPanel"));
  EXPECT_EQ(returns, 2);
}

TEST_F(CharacterTabs, ThePageThatWasLeftComesBackWhereTheWayHasLedThroughThemOnceMore) {
  EquipScreens::openCareerPage(1, true);
  press(screen, "Tabs/2");
  const WayBack way = wayFrom(screen);
  way.leave();
  EquipScreens::openCareerPage(1, true, way.back);
  // Going back runs way.back, which has to restore the page chosen before, not page 1 again.
  back();
  EXPECT_TRUE(isOpen("PlayerFashionPanel"));
  EXPECT_FALSE(isOpen("ActiveCareerPanel"));
}

TEST_F(CharacterTabs, CloaksHaveNoPageYet) {
  int64_t returns = 0;
  callFeature("EquipLevelUp.OpenChangeCareerPanel", {4, true});
  EXPECT_EQ(floatTexts(), "This function isn't open yet.");
  DungeonWays::openCloaks([&] { ++returns; });
  EXPECT_EQ(floatTexts(), "This function isn't open yet.");
  EXPECT_FALSE(isOpen(screen));
  EXPECT_EQ(returns, 1);
}

}  // namespace
