#include "core/Module.h"
#include "features/dungeons/group/GroupCopyManager.h"
#include "features/dungeons/hub/AcquireManager.h"

// The treasure dungeon of the dwarves: its maps are like those of the resource dungeons.
namespace DwarfDungeonManager {
namespace {

using AcquireManager::GS2U_MonsterDeadWave, AcquireManager::GS2U_MonsterTotalWave;
void EnterDwarDungeonAfter(int64_t dungeonId) {
  GroupCopyManager::treasure(GroupCopyManager::dwarf).runs.ResetMergeState();
  AcquireManager::EnterAcquireMap(dungeonId);
}

}  // namespace
}  // namespace DwarfDungeonManager

MODULE(
    "ui/DwarfDungeonPanel/DwarfDungeonManager", DwarfDungeonManager, EnterDwarDungeonAfter,
    GS2U_MonsterTotalWave, GS2U_MonsterDeadWave)
