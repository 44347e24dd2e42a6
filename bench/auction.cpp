/*
 * Times how the guild auction takes in a refresh of 50 lots while it holds 600.
 */
#include <benchmark/benchmark.h>

#include "core/start.h"
#include "headless/ConfigManager.h"
#include "headless/Networker.h"
#include "schema/GuildAuctionManager.h"
#include "shared/start/SessionManager.h"

using namespace layer;

namespace {

// 40 bids and 10 purchases among 600 lots of six activities.
void bidsOfTheGuild(benchmark::State& state) {
  headless::config::clearTables();
  init_script();
  SessionManager::beginSession();
  msg::GS2U_RequestGAInfoRet lots;
  for (int64_t id = 0; id < 600; ++id)
    lots.m_info.push_back({.m_ga_id = id, .m_ac_id = id % 6 + 1, .m_max_cost = id * 37 % 500});
  headless::net::receive(lots);
  msg::GS2U_GAItemRefresh changes;
  for (int64_t i = 0; i < 50; ++i)
    changes.m_list.push_back({.m_ga_id = i * 11, .m_bought = i % 5 == 0, .m_player_name = "Tom"});
  for (auto _ : state) {
    headless::net::receive(changes);
    headless::net::sentRecords().clear();
  }
}
BENCHMARK(bidsOfTheGuild)->Unit(benchmark::kMicrosecond);

}  // namespace
