/*
 * Writes down calls about bridges, blockers and gates, and answers a building's life from the
 * running fight.
 */
#include "host/GuildContests.h"

#include "core/lookUp.h"
#include "core/str.h"
#include "headless/Battle.h"
#include "headless/GameStates.h"

namespace layer {

using headless::noteRequest;

void GameSceneManager::GuildContendHegemonyLayDownBridge() {
  noteRequest("GuildContendHegemonyLayDownBridge");
}
void GameSceneManager::GuildContendHegemonyLayDownBlocker() {
  noteRequest("GuildContendHegemonyLayDownBlocker");
}
void GameSceneManager::KingOfDragonCityLoadDoor(int64_t monsterId) {
  noteRequest(str("gate ", monsterId, " stands"));
}
void GameSceneManager::KingOfDragonCityCloseDoorDynamicBlocker(int64_t monsterId) {
  noteRequest(str("gate ", monsterId, " is open"));
}

int64_t ScriptCallHost::GetGuardGuildBuildHP(int64_t id64) {
  const auto& life = headless::fight().life;
  // The test is whether an entry exists, not its value: a building at 0 answers 0, while one that
  // the fight doesn't list has its full 10000.
  const auto harmed = lookUp(life, id64);
  return harmed ? *harmed : GetGuardGuildBuildMaxHP(id64);
}
int64_t ScriptCallHost::GetGuardGuildBuildMaxHP(int64_t) { return 10000; }

}  // namespace layer
