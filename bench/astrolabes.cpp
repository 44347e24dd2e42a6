/*
 * Times the question whether any astrolabe has a better piece waiting, in the worst case, where
 * the answer is no and no early hit can shorten the search. The tables give each place a plain and
 * a good item; the store is filled with plain ones and the astrolabes wear the good ones.
 */
#include <benchmark/benchmark.h>

#include "core/start.h"
#include "core/str.h"
#include "features/astrolabes/AstrolabeManager.h"
#include "headless/ConfigManager.h"
#include "headless/Networker.h"
#include "shared/start/SessionManager.h"

using namespace layer;

namespace {

using namespace AstrolabeManager;

// Whether a better piece waits for one of 30 astrolabes, which wear 180; none of the 200 in store is better.
void betterPiecesForAllAstrolabes(benchmark::State& state) {
  std::string items = "ID ItemType DetailedType Character\n", scores = "ID Score\n",
              astrolabes = "ID require\n";
  for (int64_t place = 0; place < places; ++place)
    for (int64_t isGood : {0, 1}) {
      // Place 0 gets the plain item 100 with score 10 and the good item 110 with score 11.
      const int64_t id = 100 + 10 * isGood + place;
      items += str(id, " 21 ", place + firstPlace, " 4\n");
      scores += str(id, " ", 10 + isGood, "\n");
    }
  for (int64_t id = 1; id <= 30; ++id) astrolabes += str(id, " [[2,1],[3,1],[4,2],[5,2],[6,3],[7,3]]\n");
  headless::config::setTable("Item", items);
  headless::config::setTable("PantheonEquip", scores);
  headless::config::setTable("PantheonBase", astrolabes);
  init_script();
  SessionManager::beginSession();
  msg::GS2U_item_bag_list bags;
  bags.m_bag_list = {{7, 300, 0, {}}, {8, 300, 0, {}}};
  msg::GS2U_AstrolabeList list;
  for (int64_t uid = 1; uid <= 200; ++uid)
    bags.m_bag_list[0].m_item_list.push_back({uid, 100 + uid % places, 1});
  for (int64_t id = 1; id <= 30; ++id) {
    list.m_astrolabes.push_back({id, 1, {}});
    for (int64_t place = 0; place < places; ++place) {
      // Steps of ten keep the ids of different astrolabes apart, and starting above 1000 keeps
      // them clear of the store: astrolabe 2 wears 1020, 1021 and so on.
      const int64_t uid = 1000 + 10 * id + place;
      bags.m_bag_list[1].m_item_list.push_back({uid, 110 + place, 1});
      list.m_astrolabes[id - 1].m_equips.push_back({place + firstPlace, uid});
    }
  }
  headless::net::receive(bags);
  headless::net::receive(list);
  for (auto _ : state) benchmark::DoNotOptimize(anyAstrolabeIsRed());
  headless::config::clearTables();
}
BENCHMARK(betterPiecesForAllAstrolabes);

}  // namespace
