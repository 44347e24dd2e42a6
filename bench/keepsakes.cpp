/*
 * Measures the question whether any ring has a red dot, with tables and a list of rings made from
 * the same 60 ids. The answers are gathered during the loop and judged after it, so a yes in any
 * round turns the result into an error.
 */
#include <benchmark/benchmark.h>

#include "core/start.h"
#include "features/couples/keepsakes/KeepsakeManager.h"
#include "headless/ConfigManager.h"
#include "headless/Networker.h"
#include "shared/start/SessionManager.h"

using namespace layer;

namespace {

// 60 rings on three tabs, all owned; nothing can be done with any.
void dotsOfAllRings(benchmark::State& state) {
  std::string base = "ID LabelType PoteLvMax PotePro\n", levels = "ID Level LevelMax Exp Consume\n",
              stars = "ID Star StarMax UpConsume\n";
  msg::GS2U_RingList list;
  for (int id = 1; id <= 60; ++id) {
    // The remainder spreads the ids evenly, 20 to a tab: ring 60 is on tab 1, ring 1 on tab 2.
    base += str(id, " ", id % 3 + 1, " 10 [[0,0,901,2,902,1],[20,0,901,4,902,2]]\n");
    levels += str(id, " 3 9 100 [[903,50]]\n");
    // Rings stand at star 1, so the table has that row and the next one.
    stars += str(id, " 1 9 [904,1]\n", id, " 2 9 [904,1]\n");
    list.m_ringList.push_back({.m_ringID = id, .m_level = 3, .m_star = 1, .m_prop = {{1, 4}, {2, 4}}});
  }
  init_script();
  headless::config::setTable("LoveTokenBase", base);
  headless::config::setTable("LoveTokenLv", levels);
  headless::config::setTable("LoveTokenStar", stars);
  SessionManager::beginSession();
  headless::net::receive(list);
  bool isRed = false;
  for (auto _ : state) isRed |= KeepsakeManager::anyRingIsRed();
  if (isRed) state.SkipWithError("something can be done");
}
BENCHMARK(dotsOfAllRings);  // below 20 us

}  // namespace
