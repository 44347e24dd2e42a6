#pragma once
#include <cstdint>

namespace layer {

// What the guilds fight over in the host's scenes.
namespace GameSceneManager {

void GuildContendHegemonyLayDownBridge();
void GuildContendHegemonyLayDownBlocker();  // nothing holds the guilds back any more

// The gates of a dragon city, by their monsters: one stands and bars the way, or it is open.
void KingOfDragonCityLoadDoor(int64_t monsterId);
void KingOfDragonCityCloseDoorDynamicBlocker(int64_t monsterId);

}  // namespace GameSceneManager

namespace ScriptCallHost {

// A building of the guild's defence, or a monster, by its id in the scene.
int64_t GetGuardGuildBuildHP(int64_t id64);
int64_t GetGuardGuildBuildMaxHP(int64_t id64);

}  // namespace ScriptCallHost
}  // namespace layer
