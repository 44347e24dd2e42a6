#pragma once
#include <cstdint>

// What the guilds fight over in the host's scenes.
namespace GameSceneManager {

void GuildContendHegemonyLayDownBridge();
void GuildContendHegemonyLayDownBlocker();  // nothing holds the guilds back any more

}  // namespace GameSceneManager

namespace ScriptCallHost {

// A building of the guild's defence, or a monster, by its id in the scene.
int64_t GetGuardGuildBuildHP(int64_t id64);
int64_t GetGuardGuildBuildMaxHP(int64_t id64);

}  // namespace ScriptCallHost
