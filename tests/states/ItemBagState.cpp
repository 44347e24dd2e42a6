/*
 * Checks that ItemBagState.init can run twice, each time returning 1 with HeroItemBagPre there to
 * be found but not open.
 */
#include "core/callFeature.h"
#include "host/Screens.h"
#include "tests/Game.h"

TEST_F(InGame, TheOldBagIsThereButHidden) {
  LoadScript("gamestate/ItemBagState");
  for (std::string_view when : {"first", "again"}) {
    EXPECT_EQ(callFeature("ItemBagState.init").whole(), 1);
    EXPECT_TRUE(ScriptCallHost::FindUISceneByName("HeroItemBagPre")) << when;
    EXPECT_FALSE(isOpen("HeroItemBagPre")) << when;
  }
}
