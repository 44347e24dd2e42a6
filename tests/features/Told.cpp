/*
 * Opens four screens in turn and checks that a value told by the server reaches what they display.
 * A row gives the screen, the way to open it, the kept value and the told number; the loop
 * compares the screen's dump before and after the message, then closes the screen for the next
 * row.
 */
#include "features/activities/demon/FlameDemonManager/FlameDemonManager.h"
#include "features/tournament/GodBattlefieldManager/GodBattlefieldManagerPrivate.h"
#include "features/trials/tower/DragonTowerManager.h"
#include "schema/ServerValueManager.h"
#include "shared/equipment/EquipManager/EquipManager.h"
#include "tests/Game.h"

// When the server tells a value that it keeps, open screens show it at once, though no feature
// raises an event.

namespace {

TEST_F(InGame, ScreensShowWhatTheServerTells) {
  const struct {
    std::string_view screen;
    void (*open)();
    ServerValue value;
    int64_t told;
  } cases[] = {
      {"EquipAlchemyPanel", [] { EquipManager::EquipSmeltingPanel.Open({}); }, {valueOfPlayer, 124}, 7},
      {"DragonTowerPanel",
       [] { DragonTowerManager::DragonTowerPanel.Open({}); },
       {valueOfPlayer, 119},
       840005},
      {"YanmoMainPanel",
       [] { FlameDemonManager::FlameDemonMainPanel.Open({}); },
       {valueOfToday, 46},
       1772400000},
      {"DivinePowerBattlefieldMainPanel",
       [] { GodBattlefieldManager::GodBattlefieldMainPanel.Open(); },
       {valueOfToday, 53},
       2},
  };
  for (const auto& [screen, open, value, told] : cases) {
    SCOPED_TRACE(screen);
    open();
    tick(1);
    auto look = [&] {
      // Cuts the dump from the last line that starts with the screen's name. If the screen isn't
      // there, rfind gives npos and substr throws.
      const std::string all = headless::show();
      return all.substr(all.rfind("\n" + std::string(screen)));
    };
    const std::string before = look();
    // A tick without news must change nothing, or the difference below would prove nothing about
    // the message.
    tick();
    EXPECT_EQ(look(), before);
    receive(msg::GS2U_VariantDataSet{value.type, {{value.index, told}}});
    tick();
    EXPECT_NE(look(), before);
    ScriptCallHost::TryCloseUIScene(screen);
    tick(1);
  }
}

}  // namespace
