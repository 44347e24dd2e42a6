/*
 * Keeps the server's answers about the matched boss and turns the end of its fight into result
 * screens. Replies about the boss and the match go into the account state and are announced with
 * `changed`, after which readers fetch them through info() and match(). The requests name the same
 * dungeon. When a fight ends, the match is cleared, the battle closed, and only then the result
 * opened.
 */
#include "features/bosses/field/MatchedBossManager.h"

#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/eventHub.h"
#include "core/message.h"
#include "host/GameSceneManager.h"
#include "schema/DungeonManager.h"
#include "shared/dungeons/DungeonEnd.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/dungeons/showsAgain.h"
#include "shared/notices/say.h"

namespace layer {
namespace MatchedBossManager {
namespace {

constexpr int64_t dungeon = 1410002;

struct State {
  msg::GS2U_WolrdBossInfo info;
  msg::GS2U_MatchWorldBossResult match;
};
AccountState<State> state;

void GS2U_WolrdBossInfo(const msg::GS2U_WolrdBossInfo& reply) {
  state->info = reply;
  eventHub::emit(changed);
}
void GS2U_MatchWorldBossResult(const msg::GS2U_MatchWorldBossResult& reply) {
  // A refused request leaves the earlier match as it was and announces nothing.
  if (refused(reply.m_errorCode)) return;
  state->match = reply;
  eventHub::emit(changed);
}

void showEnd(const msg::GS2U_WorldBossDungeonResult& end) {
  // The closure holds its own copy of the result, since `end` is a reference that needn't outlive
  // this call.
  showsAgain([=] { showEnd(end); });
  DungeonEnd::DungeonOutcomePanel.Open({.won = end.m_isWin != 0});
  MatchedBossEndPanel.Open(end);
}
void GS2U_WorldBossDungeonResult(const msg::GS2U_WorldBossDungeonResult& end) {
  // Comes before the test for the city, so that a player who left early loses the old match too:
  // its start time is 0 again.
  state->match = {};
  if (DungeonManager::isMainCity()) return;  // the player left before the end
  DungeonEnd::closeBattle();
  GameSceneManager::ReleaseLocalState();
  if (end.m_isWin)
    DungeonEnd::showOncePlayed([end] { showEnd(end); });  // shown again once the host has played the end
  showEnd(end);
}

const Handlers handlers{GS2U_WolrdBossInfo, GS2U_MatchWorldBossResult, GS2U_WorldBossDungeonResult};

}  // namespace

const msg::GS2U_WolrdBossInfo& info() { return state->info; }
const msg::GS2U_MatchWorldBossResult& match() { return state->match; }

void openOnceTold(Callback<> back) {
  send(msg::U2GS_RequestWolrdBossInfo{dungeon}, MatchedBossMainPanel.onceAnswered(std::move(back)));
}
void requestMatch() { send(msg::U2GS_MatchWorldBoss{dungeon}); }
void requestStart() { send(msg::U2GS_StartWorldBoss{dungeon}); }

}  // namespace MatchedBossManager

namespace WolrdBossManager = MatchedBossManager;  // its name outside the layer
MODULE("manager/WolrdBossManager", WolrdBossManager, knownAs("U2GS_RequestWolrdBossInfo", openOnceTold))

}  // namespace layer
