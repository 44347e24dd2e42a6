/*
 * Measures a full search of the bags for items to offer. Items and stacks are set up once, and
 * each round empties the offers before it searches, so that it doesn't start from those of the
 * round before; the emptying is part of the time.
 */
#include <benchmark/benchmark.h>

#include "core/start.h"
#include "core/str.h"
#include "headless/ConfigManager.h"
#include "headless/Networker.h"
#include "shared/items/PushItemManager/PushItemManager.h"
#include "shared/start/SessionManager.h"

using namespace layer;

namespace {

// The search for items that are offered for use at a login: 1,000 stacks of 300 items of all kinds.
void allBags(benchmark::State& state) {
  constexpr int64_t types[] = {2, 4, 8, 16, 18, 27, 28, 31, 33, 37, 39, 41, 42, 43, 50};
  std::string items = "ID ItemType UseType FastPush Level BagType\n";
  // Each of the 15 types gets 20 items.
  for (int64_t i = 0; i < 300; ++i)
    items += str(20000 + i, " ", types[i % std::ssize(types)], " ", i % 3, " 1 0 1\n");
  headless::config::setTable("Item", items);
  init_script();
  SessionManager::beginSession();
  msg::GS2U_item_bag_list list;
  list.m_bag_list = {{1, 1000, 0, {}}};
  // The first 100 items have four stacks, the other 200 have three.
  for (int64_t id = 0; id < 1000; ++id)
    list.m_bag_list[0].m_item_list.push_back({id + 1, 20000 + id % 300, 1});
  headless::net::receive(list);
  for (auto _ : state) {
    PushItemManager::clearAll();
    PushItemManager::lookThroughBags();
  }
  headless::config::clearTables();
}
BENCHMARK(allBags);

}  // namespace
