#pragma once
#include <cstdint>

namespace layer {

// What the guilds fight over in the host's scenes.
namespace GameSceneManager {

void GuildContendHegemonyLayDownBridge();
// Takes away the barrier that holds the guilds back before the fight.
void GuildContendHegemonyLayDownBlocker();

// The gates of a dragon city. Each is a monster: the first puts up its gate, which bars the way, the second
// opens the way.
void KingOfDragonCityLoadDoor(int64_t monsterId);
void KingOfDragonCityCloseDoorDynamicBlocker(int64_t monsterId);

}  // namespace GameSceneManager

namespace ScriptCallHost {

// The hit points of a monster, or of a building that the guild defends, by its id in the scene.
int64_t GetGuardGuildBuildHP(int64_t id64);
int64_t GetGuardGuildBuildMaxHP(int64_t id64);

}  // namespace ScriptCallHost
}  // namespace layer
