/*
 * Measures how one record of progress is handled while the screen of the season is open. The
 * season arrives first, then the screen is opened, and the loop sends the same news again and
 * again, so that the rounds have equal work.
 */
#include <benchmark/benchmark.h>

#include "core/start.h"
#include "features/passes/BattlePassManager.h"
#include "headless/ConfigManager.h"
#include "headless/Networker.h"
#include "schema/PromotionCenterManager.h"
#include "shared/start/SessionManager.h"

using namespace layer;

namespace {

// The player gains experience, and the rewards of a season with 200 levels are drawn anew.
void rewardsOfASeason(benchmark::State& state) {
  headless::config::clearTables();
  init_script();
  SessionManager::beginSession();
  constexpr int64_t id = 7, ofSeasons = 16;
  msg::ActivityBaseRecord season{.m_id = id, .m_type = ofSeasons, .m_endTime = 4000000000};
  // Every tenth level is marked to be shown, 20 in all. The numbers in the rewards equal the
  // level.
  for (int64_t level = 1; level <= 200; ++level)
    season.m_glory_badge.m_reward_list.push_back(
        {.m_level = level,
         .m_exp = 100,
         .m_show = level % 10 == 0,
         .m_item_reward = {
             {.m_item_id = 1, .m_rank_lv = 1, .m_number = level},
             {.m_item_id = 11, .m_rank_lv = 2, .m_number = level},
             {.m_item_id = 0, .m_rank_lv = 2, .m_number = level}}});
  headless::net::receive(msg::GS2U_sendActivityBaseList{.m_activity_list = {season}});
  BattlePassManager::openScreen();
  msg::GS2U_updatePlayerActivityData news;
  news.m_id = id;
  // 14,950 is 149 levels of 100 and half of another, so the progress lies in the midst of the 200
  // levels.
  news.m_player_glory_badge = {.m_battle_lv = 150, .m_curr_exp = 14950, .m_rank_lv = 1, .m_is_advance = 1};
  for (auto _ : state) headless::net::receive(news);
}
BENCHMARK(rewardsOfASeason)->Unit(benchmark::kMicrosecond);

}  // namespace
