#include "config/MapAi.h"
#include "core/ModuleState.h"
#include "features/bosses/BossHuntManagerPrivate.h"
#include "schema/DungeonManager.h"
#include "screens/PanelScript.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/dungeons/MonsterInfo.h"
#include "shared/screens/SharedScreens.h"

namespace layer {

using namespace BossHuntManager;

namespace {

MapState<bool> hasBegun;  // after a lost connection the fight goes on, and its start isn't announced again

// Stands beside the fight with a personal boss.
class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Boss", says([] {
           const auto& bosses = DungeonBaseNewData.Get(DungeonManager::map().id).orEmpty().MonsterShow;
           return bosses.empty() ? "" : MonsterInfo::nameOf(bosses[0]);
         })},
        {"Btn_Leave", label("TheOmenBossStatePanel_Leave"), press([] { DungeonManager::enterOrLeaveMap(); })},
    };
  }
  void start() override {
    constexpr double soon = 5;
    if (DungeonManager::map().ai == MapAi::personalBoss && !*hasBegun)
      after(soon, [] {
        *hasBegun = true;
        CommonNotice::openBattleStart(DungeonManager::map().id);
      });
  }
};

}  // namespace

SCREEN(PersonalBossFightPanel, Panel)

}  // namespace layer
