/*
 * Measures how one match and one bracket are found among the records of 12 kinds of gods. The ids
 * carry the kind in their hundreds, so players 500 to 515 and fights 500 to 514 belong to kind 5.
 */
#include <benchmark/benchmark.h>

#include "core/str.h"
#include "features/tournament/GodTournamentManager/Bracket.h"

using namespace layer;

namespace {

// Records about the matches of all kinds of gods, of which the screen shows one.
void godsAreTold(benchmark::State& state) {
  constexpr int64_t kinds = 12, players = 16;
  msg::GS2U_GetGodFightInfoRet tournament;
  for (int64_t kind = 1; kind <= kinds; ++kind) {
    for (int64_t i = 0; i < players; ++i)
      tournament.m_players.push_back(
          {.m_player_id = kind * 100 + i,
           .m_god_type = kind,
           .m_name = str("Rolf of the Larks ", i),
           .m_server_name = "Dawn Harbour",
           .m_guild_name = "Friends of the Larks"});
    // Fight 507 has i = 7: round 2, group 2, players 507 and 508. The 15 fights fill three rounds
    // of four and a last one of three.
    for (int64_t i = 0; i < players - 1; ++i)
      tournament.m_rounds.push_back(
          {.m_fight_id = kind * 100 + i,
           .m_type = kind,
           .m_round = i / 4 + 1,
           .m_group = i % 4 / 2 + 1,
           .m_player1 = kind * 100 + i % players,
           .m_player2 = kind * 100 + (i + 1) % players});
  }
  int64_t open = 0;
  for (auto _ : state) {
    open += matchOf(507, tournament.m_rounds).group;
    open += Bracket(tournament, 5).openRound(1);
  }
  // The sum is used here so that the compiler can't drop the calls.
  benchmark::DoNotOptimize(open);
}
BENCHMARK(godsAreTold);

}  // namespace
