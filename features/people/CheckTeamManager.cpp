/*
 * Opens one of three panels on another player from the last GS2U_PlayerBattleInfo that was
 * accepted. The init functions note the player, the kind of panel and its callbacks in one shared
 * state, so the latest call replaces the one before. What is held may open at once; otherwise the
 * panel opens when a matching message comes.
 */
#include "features/people/CheckTeamManager.h"

#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/print.h"
#include "features/people/TipManager.h"
#include "features/player/PlayerInfo.h"
#include "host/Notices.h"

namespace CheckTeamManager {
namespace {

struct State {
  int64_t asked = 0;
  enum Kind { full, head, info } kind = full;
  Callback<> back;
  Visit visit;
  msg::GS2U_PlayerBattleInfo held;
};
AccountState<State> state;

void open() {
  switch (state->kind) {
    case State::full: return CheckTeamPanel.Open(state->back);
    case State::head: {
      const auto& player = state->held.m_battleInfo;
      return TipManager::RemotePlayerPanel.onChain(99).Open(
          {.id = state->held.m_playerID,
           .name = player.m_name,
           .career = player.m_career,
           .fateLevel = player.m_fateLevel});
    }
    case State::info: return RemotePlayerInfoPanel.Open(state->visit);
  }
}
// Notes both even if nothing opens, since GS2U_PlayerBattleInfo goes by them later. An id of 0
// opens nothing here.
void ask(int64_t playerId, State::Kind kind, bool mayOpen) {
  state->asked = playerId;
  state->kind = kind;
  if (mayOpen && playerId && playerId == state->held.m_playerID) open();
  else print_e("目前已暂屏蔽");  // the request is switched off
}

void GS2U_PlayerBattleInfo(const msg::GS2U_PlayerBattleInfo& player) {
  // After asking for 7 and then 9, a message on 7 is dropped and what was held stays.
  if (player.m_errorCode || player.m_playerID != state->asked) return;
  state->held = player;
  open();
}

}  // namespace

const msg::GS2U_PlayerBattleInfo& held() { return state->held; }

void init(int64_t playerId, Callback<> back, bool heldOnly) {
  state->back = std::move(back);
  ask(playerId, State::full, heldOnly);
}
void initHeadPanel(int64_t playerId) { ask(playerId, State::head, false); }
void initInfoPanel(int64_t playerId, Callback<> leave, Callback<> back) {
  // Returns before the state is touched, so an earlier request still stands.
  if (playerId == PlayerInfo::me().id) return ScriptCallHost::ShowFloatText("你不能与自己交互");
  state->visit = {std::move(leave), std::move(back)};
  ask(playerId, State::info, true);
}

}  // namespace CheckTeamManager

MODULE("manager/CheckTeamManager", CheckTeamManager, GS2U_PlayerBattleInfo, initInfoPanel)
