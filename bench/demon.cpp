/*
 * Times how the open screens take in a ranking of the fight. The team panel and the view beside
 * the fight are opened first, so that the news has something to refresh.
 */
#include <benchmark/benchmark.h>

#include "core/start.h"
#include "features/activities/demon/FlameDemonManager/FlameDemonManager.h"
#include "features/teams/TeamManager.h"
#include "headless/ConfigManager.h"
#include "headless/Networker.h"
#include "headless/Screens.h"
#include "shared/menu/MainMenuManager.h"
#include "shared/start/SessionManager.h"

using namespace layer;

namespace {

// The ranking of 100 players and 20 guilds, as it comes again and again during the fight.
void ranksOfTheFight(benchmark::State& state) {
  headless::config::clearTables();
  init_script();
  SessionManager::beginSession();
  MainMenuManager::BattleTeamPanel.Open(false);
  FlameDemonManager::openBesideFight();
  TeamManager::teamArea().setActive(true);  // the player looks at it
  msg::GS2U_YanMoHurtRankSync news{.m_type = 1, .m_my_rank = 30, .m_my_damage = 700'000};
  // Damage falls as the rank number rises, so the list arrives in order: rank 1 has 999'999 and
  // rank 100 has 999'900.
  for (int64_t rank = 1; rank <= 100; ++rank)
    news.m_rank_list_up.push_back(
        {.m_rank = rank, .m_player_id = rank, .m_name = str("Player ", rank), .m_damage = 1'000'000 - rank});
  for (int64_t rank = 1; rank <= 20; ++rank)
    news.m_guild_rank_list.push_back(
        {.m_rank = rank, .m_name = str("Guild ", rank), .m_damage = 9'000'000 - rank});
  // The same message comes each round, so the lists keep their length.
  for (auto _ : state) headless::net::receive(news);
  headless::closeScreens();
}
BENCHMARK(ranksOfTheFight)->Unit(benchmark::kMicrosecond);

}  // namespace
