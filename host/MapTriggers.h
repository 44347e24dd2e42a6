#pragma once
#include <cstdint>

namespace layer::GameSceneManager {

// The dungeon of the story at whose gate the player stands; 0: none. forgetTriggerMainDungeon() sets it to 0,
// once the player has left the gate.
int64_t m_TriggerMainDungeonID();
void forgetTriggerMainDungeon();

void LocalPlayerMoveToTrigger(int64_t triggerId);  // the player's figure goes to that place of the loaded map
void LocalPlayerTeleportNextFloorNpc_ColdWindForest();

}  // namespace layer::GameSceneManager
