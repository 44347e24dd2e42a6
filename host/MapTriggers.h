#pragma once
#include <cstdint>

namespace layer::GameSceneManager {

// The dungeon of the story whose gate the player stands at, or 0. Once it has been led to, it is forgotten.
int64_t m_TriggerMainDungeonID();
void forgetTriggerMainDungeon();

void LocalPlayerMoveToTrigger(int64_t triggerId);  // of the loaded map
void LocalPlayerTeleportNextFloorNpc_ColdWindForest();

}  // namespace layer::GameSceneManager
