/*
 * Holds the place and dungeon where the player stands, and has UITriggerManager show or hide what
 * belongs to the place.
 */
#include "headless/MapTriggers.h"

#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/str.h"
#include "headless/GameStates.h"
#include "headless/SceneObjects.h"
#include "host/MapTriggers.h"

namespace layer {
namespace {
AccountState<int64_t> place;    // its kind; 0: none
AccountState<int64_t> dungeon;  // the story's dungeon at whose gate the player stands; 0: none
}  // namespace

// Both values are set before the call, since the layer may ask for them while it runs. Without a
// dungeonId an earlier dungeon is forgotten.
void headless::standAt(int64_t kind, int64_t dungeonId) {
  *place = kind;
  *dungeon = dungeonId;
  callByPath("UITriggerManager.showInMainMenu", std::array{Value(kind)});
}
void headless::walkOn() {
  *place = 0;
  callFeature("UITriggerManager.hideInMainMenu");
}
int64_t headless::placeKind() { return *place; }

int64_t GameSceneManager::m_TriggerMainDungeonID() { return *dungeon; }
void GameSceneManager::forgetTriggerMainDungeon() { *dungeon = 0; }
void GameSceneManager::LocalPlayerMoveToTrigger(int64_t triggerId) {
  // Walking off ends idle fighting first; the place itself stays as standAt() set it.
  headless::leavePlace();
  headless::noteRequest(str("LocalPlayerMoveToTrigger ", triggerId));
}
void GameSceneManager::LocalPlayerTeleportNextFloorNpc_ColdWindForest() {
  headless::noteRequest("LocalPlayerTeleportNextFloorNpc_ColdWindForest");
}

}  // namespace layer
