#include "host/GuildContests.h"

#include "headless/GameStates.h"

namespace {
void ask(std::string what) { headless::scene().asked.push_back(std::move(what)); }
}  // namespace

void GameSceneManager::GuildContendHegemonyLayDownBridge() { ask("GuildContendHegemonyLayDownBridge"); }
void GameSceneManager::GuildContendHegemonyLayDownBlocker() { ask("GuildContendHegemonyLayDownBlocker"); }

// Nobody fights here, so the buildings stand.
int64_t ScriptCallHost::GetGuardGuildBuildHP(int64_t id64) { return GetGuardGuildBuildMaxHP(id64); }
int64_t ScriptCallHost::GetGuardGuildBuildMaxHP(int64_t) { return 10000; }
