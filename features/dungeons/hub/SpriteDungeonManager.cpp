#include "core/Module.h"
#include "features/dungeons/group/GroupCopyManager.h"
#include "features/dungeons/hub/AcquireManager.h"

// The treasure dungeon of the elves: its maps are like those of the resource dungeons.
namespace SpriteDungeonManager {
namespace {

using AcquireManager::GS2U_MonsterDeadWave, AcquireManager::GS2U_MonsterTotalWave;
void EnterDwarDungeonAfter(int64_t dungeonId) {
  GroupCopyManager::treasure(GroupCopyManager::sprite).runs.ResetMergeState();
  AcquireManager::EnterAcquireMap(dungeonId);
}

}  // namespace
}  // namespace SpriteDungeonManager

MODULE(
    "ui/SpriteDungeonPanel/SpriteDungeonManager", SpriteDungeonManager, EnterDwarDungeonAfter,
    GS2U_MonsterTotalWave, GS2U_MonsterDeadWave)
