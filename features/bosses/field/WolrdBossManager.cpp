/*
 * Stores what the server tells about the boss and the match, and opens the result once the fight
 * is over. Each stored reply is followed by `changed`, so listeners find the new data in info()
 * and match(). The request for the info opens the main screen when it is answered; the other two
 * are just sent.
 */
#include "features/bosses/field/WolrdBossManager.h"

#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/handler.h"
#include "core/message.h"
#include "host/GameSceneManager.h"
#include "schema/FBManager.h"
#include "shared/dungeons/FBInfo.h"
#include "shared/dungeons/FBManager/FBManager.h"
#include "shared/dungeons/showsAgain.h"
#include "shared/notices/say.h"

namespace layer {
namespace WolrdBossManager {
namespace {

constexpr int64_t dungeon = 1410002;

struct State {
  msg::GS2U_WolrdBossInfo info;
  msg::GS2U_MatchWorldBossResult match;
};
AccountState<State> state;

void GS2U_WolrdBossInfo(const msg::GS2U_WolrdBossInfo& reply) {
  state->info = reply;
  iochandler::emit(changed);
}
void GS2U_MatchWorldBossResult(const msg::GS2U_MatchWorldBossResult& reply) {
  // Returns before the assignment, so a refusal keeps the last match and emits nothing.
  if (refused(reply.m_errorCode)) return;
  state->match = reply;
  iochandler::emit(changed);
}

void showEnd(const msg::GS2U_WorldBossDungeonResult& end) {
  showsAgain([=] { showEnd(end); });
  FBInfo::FBSuccessBG.Open({.won = end.m_isWin != 0});
  WorldBossSuccess.Open(end);
}
void GS2U_WorldBossDungeonResult(const msg::GS2U_WorldBossDungeonResult& end) {
  // The match is over wherever the player is now, so it is reset before the return for those in
  // the city.
  state->match = {};
  if (FBManager::isMainCity()) return;  // the player has left
  FBInfo::closeBattle();
  GameSceneManager::ReleaseLocalState();
  // A win hands over a closure with its own copy of the result and then also falls through to the
  // call below; a loss takes only that call.
  if (end.m_isWin) FBInfo::keep([end] { showEnd(end); });  // shown again once the host has played the end
  showEnd(end);
}

const Handlers handlers{GS2U_WolrdBossInfo, GS2U_MatchWorldBossResult, GS2U_WorldBossDungeonResult};

}  // namespace

const msg::GS2U_WolrdBossInfo& info() { return state->info; }
const msg::GS2U_MatchWorldBossResult& match() { return state->match; }

void U2GS_RequestWolrdBossInfo(Callback<> back) {
  send(msg::U2GS_RequestWolrdBossInfo{dungeon}, WorldBossMainPanel.onceTold(std::move(back)));
}
void U2GS_MatchWorldBoss() { send(msg::U2GS_MatchWorldBoss{dungeon}); }
void U2GS_StartWorldBoss() { send(msg::U2GS_StartWorldBoss{dungeon}); }

}  // namespace WolrdBossManager

MODULE("manager/WolrdBossManager", WolrdBossManager, U2GS_RequestWolrdBossInfo)

}  // namespace layer
