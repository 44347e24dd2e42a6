#include "features/bosses/field/AutoFightFieldManager.h"

#include "core/Module.h"
#include "features/bosses/field/FieldBossManager.h"
#include "host/BattleUIManager.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/notices/say.h"
#include "shared/screens/gates.h"

namespace layer {
namespace AutoFightFieldManager {

void openScreen() {
  constexpr Gate worldMap{.functionId = 89};
  if (!DungeonManager::isMainCity()) say("请在主城进行此操作!");
  else if (!worldMap.isOpen()) say("worldmap_open");
  else BattleUIManager::OpenWorldMap(false);
}

namespace {

// The host calls this with the state of the fields' boss. 0: it is gone.
void GS2U_WildAutoBoss(int64_t state) {
  if (state == 0) FieldBossManager::setBossState(FieldBossManager::bossIsGone);
}

}  // namespace
}  // namespace AutoFightFieldManager

namespace WildAutoManager = AutoFightFieldManager;  // its name outside the layer
MODULE("manager/WildAutoManager", WildAutoManager, knownAs("openPanel", openScreen), GS2U_WildAutoBoss)

}  // namespace layer
