/*
 * Measures how the entries of the hub are put together from two long lists, one of what the
 * activities offer and one of what the player has done in them. Both are built in the same loop
 * and share the ids of activities and entries. Functions and switches are received before them.
 * The number of entries is checked after the loop, by one more call that isn't timed.
 */
#include <benchmark/benchmark.h>

#include "core/start.h"
#include "features/promotions/PromotionCenterManagerPrivate.h"
#include "headless/Networker.h"
#include "schema/GuideManager.h"
#include "schema/ServerSwitchManager.h"
#include "shared/start/SessionManager.h"

using namespace layer;

namespace {

// What the main menu asks each second: the buttons, order and red dots of 200 activities with 20 entries
// each, of which the player has claimed some and is on the way to others.
void activities(benchmark::State& state) {
  constexpr int64_t activities = 200, entries = 20;
  init_script();
  SessionManager::beginSession();
  msg::GS2U_sendActivityBaseList list;
  msg::GS2U_sendActivityPlayerList players;
  for (int64_t id = 1; id <= activities; ++id) {
    // The reference stays valid within this round, as the list grows again only in the next.
    auto& activity = list.m_activity_list.emplace_back(msg::ActivityBaseRecord{
        .m_id = id,
        .m_type = 1,
        .m_teamType = id % 10 + 1,
        .m_teamName = "Harvest",
        .m_pic_list = {"harvest"}});
    auto& player = players.m_activityInfo_list.emplace_back(msg::ActivityPlayerRecord{.m_id = id});
    for (int64_t entry = 1; entry <= entries; ++entry) {
      // Entry 1 asks for 10 and the player has 7; entry 2 asks for 20 and has 28; entry 5 asks for
      // 50 and has 0. So some conditions are met, some begun and some untouched.
      activity.m_activityList.push_back(
          {.m_id = entry, .m_condition_list = {{100 + entry, 10 * entry}}, .m_limit = {1, 2}});
      player.m_commit_list.push_back({100 + entry, 7 * (entry % 5) * entry});
      player.m_reached_list.push_back({entry, entry % 3});
    }
  }
  headless::net::receive(msg::GS2U_sendCloseFuncIDList{.m_funcID_list = {86}});
  headless::net::receive(msg::GS2U_ActivityOpenList{.m_activity_list = {{.m_activityID = 12}}});
  headless::net::receive(list);
  headless::net::receive(players);
  for (auto _ : state) benchmark::DoNotOptimize(PromotionCenterManager::hubEntries());
  if (PromotionCenterManager::hubEntries().size() != activities) state.SkipWithError("not all show");
}
BENCHMARK(activities);

}  // namespace
