/*
 * Measures how long the question for a red dot takes when the answer is no. The tables are put
 * together as text and set before the script starts; then a session begins, and the records of
 * functions, bags and owned gods arrive. One call of isRed() checks this setup, and the timed loop
 * repeats the call.
 */
#include <benchmark/benchmark.h>

#include "core/start.h"
#include "core/str.h"
#include "features/gods/DragonGodManagerPrivate.h"
#include "headless/ConfigManager.h"
#include "headless/Networker.h"
#include "schema/GuideManager.h"
#include "schema/ItemBags.h"
#include "shared/start/SessionManager.h"

using namespace layer;

namespace {

using namespace DragonGodManager;

// 20 main gods, 20 second ones, 60 scrolls and 60 pieces of equipment, 90 of them owned, and 500 stacks in
// the bag. Nothing can be done.
void dotsOfAllGods(benchmark::State& state) {
  constexpr int64_t counts[] = {20, 20, 60, 60};
  std::string gods = "ID Type Open Activation Consume Belong\n", stars = "ID Star StarMax NeedItem\n",
              awakens = "ID Level LvMax NeedItem\n";
  msg::GS2U_DragonUpdate heroes;
  msg::GS2U_DragonEqUpdate others;
  for (int64_t type = 1; type <= 4; ++type)
    for (int64_t i = 0; i < counts[type - 1]; ++i) {
      const int64_t id = 1000 * type + i;
      // For type 2 and i = 3 the row reads "2003 2 1 2 [[1,9]] 1003". The 60 rows of type 3 run
      // through the 20 values of the last column three times.
      gods +=
          str(id, " ", type, " 1 ", type == 1 ? "1 [[1,9],[2,9],[3,9],[4,9],[5,9],[6,9]] " : "2 [[1,9]] ",
              1000 + i % 20, "\n");
      if (type <= 2) stars += str(id, " 0 5 [[7,9]]\n");
      else awakens += str(id, " 0 5 [[8,9]]\n");
      // 15 of 20 for types 1 and 2 and 30 of 60 for the others make up the 90 owned. The relation
      // goes both ways: 1004 names 2004, and 2004 names 1004.
      if (type <= 2 && i < 15)
        heroes.m_ds.push_back({.m_id = id, .m_level = 1, .m_relate_id = type == 1 ? 2000 + i : 1000 + i});
      if (type > 2 && i < 30) others.m_des.push_back({.m_id = id});
    }
  headless::config::setTable("DragonBaseNew", gods);
  headless::config::setTable("DragonStarNew", stars);
  headless::config::setTable("ReelAwakenNew", awakens);
  headless::config::setTable("ArmsAwakenNew", awakens);
  headless::config::setTable("DragonLevelNew", "ID MaxLv Exp NeedItem\n1 9 100 [[9,2]]\n");
  headless::config::setTable("DragonItemNew", "ID AddExp\n9 10\n");
  init_script();
  SessionManager::beginSession();
  headless::net::receive(msg::GS2U_sendCloseFuncIDList{{144, 146, 147, 148, 155, 505, 506}});
  msg::GS2U_item_bag_list bags{{{1, 600, 0, {}}}};
  // One unit of an item is too few for the costs above, which ask for 2 or 9.
  for (int64_t id = 1; id <= 500; ++id) bags.m_bag_list[0].m_item_list.push_back({id, id, 1});
  headless::net::receive(bags);
  headless::net::receive(heroes);
  headless::net::receive(others);
  // After an error set here the loop makes no round, but the tables are still cleared.
  if (isRed()) state.SkipWithError("a dot is lit");
  for (auto _ : state) benchmark::DoNotOptimize(isRed());
  headless::config::clearTables();
}
BENCHMARK(dotsOfAllGods);

}  // namespace
