/*
 * Shows the boss's name and a button to leave beside a fight with a personal boss, and opens the
 * battle start after a short delay.
 */
#include "config/MapAi.h"
#include "features/bosses/TheOmenManagerPrivate.h"
#include "schema/DungeonManager.h"
#include "screens/PanelScript.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/dungeons/GameBattleManager.h"
#include "shared/screens/SharedScreens.h"

namespace layer {

using namespace TheOmenManager;

namespace {

// Beside the fight with a personal boss.
class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Boss", says([] {
           // The first monster listed gives the name; a map without a row or without monsters
           // gives an empty text.
           const auto& bosses = DungeonBaseNewData.Get(DungeonManager::map().id).orEmpty().MonsterShow;
           return bosses.empty() ? "" : GameBattleManager::nameOfMonster(bosses[0]);
         })},
        {"Btn_Leave", label("TheOmenBossStatePanel_Leave"),
         press([] { DungeonManager::U2GS_RequestEnterMap(); })},
    };
  }
  void start() override {
    constexpr double soon = 5;
    // The lambda captures nothing, so the map's id is read when the delay is over, not when it is
    // set.
    if (DungeonManager::map().ai == MapAi::personalBoss)
      after(soon, [] { CommonNotice::openBattleStart(DungeonManager::map().id); });
  }
};

}  // namespace

SCREEN(TheomenPersonBattleInfoPanel, Panel)

}  // namespace layer
