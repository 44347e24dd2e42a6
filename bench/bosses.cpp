/*
 * Times how the states of bosses are worked out, return times included. The map table and the
 * server's list of bosses are built side by side, so that both name the same ids, and the running
 * activities are received before the list. One round asks for all 40 maps, so the reported time is
 * that of 40 questions by the hub.
 */
#include <benchmark/benchmark.h>

#include "core/start.h"
#include "core/str.h"
#include "features/bosses/BossHuntManagerPrivate.h"
#include "headless/ConfigManager.h"
#include "headless/Networker.h"
#include "schema/PromotionCenterManager.h"
#include "shared/start/SessionManager.h"

using namespace layer;

namespace {

using namespace BossHuntManager;

// When bosses return: 8 on each of 40 maps, all of which have died, while 20 activities run, each with 50
// respawn factors. The hub asks this each second for the chosen map.
void bossesOfAKind(benchmark::State& state) {
  constexpr int64_t maps = 40, bosses = 8;
  std::string table = "ID OpenControl MapType MonsterBorn MonsterAttr ResuTime\n";
  msg::GS2U_sendDemonsMsg list;
  for (int64_t map = 1; map <= maps; ++map) {
    std::string born, attributes;
    // The reference holds only until the next emplace_back, which may move the elements; it is
    // used within this pass alone.
    auto& bossesOfMap = list.m_demon_list.emplace_back();
    bossesOfMap.m_mapDataID = map;
    for (int64_t place = 1; place <= bosses; ++place) {
      // The same id, such as 203 for place 3 of map 2, goes into the table and into the server's
      // list.
      born += str(place > 1 ? "," : "", "[", place, ",", map * 100 + place, "]");
      attributes += str(place > 1 ? "," : "", "[", place, ",0,0,0,1,10]");
      bossesOfMap.m_demon_list.push_back({.m_bossID = map * 100 + place, .m_deadTime = place});
    }
    table += str(map, " 1 [1] [", born, "] [", attributes, "] [900,300]\n");
  }
  headless::config::setTable("Demon", table);
  headless::config::setTable(
      "globalSetupText", "ID Param2\nBOSS_ResuTime_Demon1 [[0,10000],[50,9000],[100,8000]]");
  init_script();
  SessionManager::beginSession();
  msg::GS2U_sendActivityBaseList activities;
  for (int64_t id = 1; id <= 20; ++id) {
    auto& activity =
        activities.m_activity_list.emplace_back(msg::ActivityBaseRecord{.m_id = id, .m_type = 8});
    auto& factors = activity.m_timeResetList.emplace_back().m_reset_list;
    // Fifty factors go round the 40 maps, so ten maps get two from the same activity: activity 1
    // begins at map 11 and meets 11 to 20 twice.
    for (int64_t place = 0; place < 50; ++place)
      factors.push_back({1 + (id * 50 + place) % maps, place % 9, 9000});
  }
  headless::net::receive(activities);
  headless::net::receive(list);
  for (auto _ : state)
    for (int64_t map = 1; map <= maps; ++map) benchmark::DoNotOptimize(statesOf(map, *bossesOn(map)));
  headless::config::clearTables();
}
BENCHMARK(bossesOfAKind);

}  // namespace
