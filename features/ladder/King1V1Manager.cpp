/*
 * Keeps the season that the server last told of and answers questions about its state, rounds and
 * fights. The reply replaces the stored season and then emits the change, so listeners already
 * read the new one. Until the first reply the questions work on an empty season.
 */
#include "features/ladder/King1V1Manager.h"

#include "core/Module.h"
#include "core/ModuleState.h"
#include "features/ladder/mine.h"
#include "features/ways/JumpTarget.h"

namespace King1V1Manager {
namespace {

struct State {
  std::optional<msg::KingSeason> season;
};
AccountState<State> state;

const JumpTarget jump{{405}, [](const Jumped& to) { OpenKing1V1MainPanel(false, to.back); }};

// What the server tells

void GS2U_GetKing1v1UIRet(const msg::GS2U_GetKing1v1UIRet& reply) {
  state->season = msg::KingSeason(reply);
  tell();
}

const Handlers handlers{GS2U_GetKing1v1UIRet};

}  // namespace

// Points into the stored season; null before the first reply.
msg::KingSeason* told() { return state->season ? &*state->season : nullptr; }
void tell() { iochandler::onmsg(changed); }

// What others ask

Found<msg::KingSeason> season() { return told(); }
int64_t King1V1State() { return season().orEmpty().m_state; }

int64_t knownRounds() {
  // If rounds became known at states 2, 4 and 6, state 5 would give 2.
  return std::ranges::count_if(rounds, [](const Round& round) { return King1V1State() >= round.known; });
}
int64_t openRound() {
  // Rounds count from 1, so the first entry gives 1, and 0 means that no round opens at this
  // state.
  const auto open = std::ranges::find(rounds, King1V1State(), &Round::opens);
  return open == std::end(rounds) ? 0 : open - rounds + 1;
}
List<msg::KingFight> fightsOf(int64_t round) {
  List<msg::KingFight> fights;
  for (const auto& fight : season().orEmpty().m_rounds)
    if (fight.m_round == round) fights.push_back(fight);
  // Stable, so fights of the same group stay in the order the server sent.
  std::ranges::stable_sort(fights, {}, &msg::KingFight::m_group);
  return fights;
}

int64_t fightsLeft() { return notBuilt(); }
void match(int64_t /*rival*/) { notBuilt(); }

// Screens

void OpenKing1V1MainPanel(bool /*fromFight*/, Callback<> /*back*/) { notBuilt(); }
void CloseKing1V1MainPanel() { notBuilt(); }
static void OpenKing1V1LoadingPanel() { King1V1LoadingPanel.Open(); }

}  // namespace King1V1Manager

MODULE("ui/1V1KingPanel/King1V1Manager", King1V1Manager, OpenKing1V1LoadingPanel)
