/*
 * Times the bag list that arrives at login, and the lookup of how many of an item the player
 * holds.
 */
#include <benchmark/benchmark.h>

#include "bench/fullBags.h"
#include "core/codec.h"
#include "core/start.h"
#include "core/str.h"
#include "headless/ConfigManager.h"
#include "headless/Networker.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/start/SessionManager.h"

using namespace layer;

namespace {

// Gives the 500 items, 20000 to 20499, a row each before the session begins.
void start() {
  headless::config::clearTables();
  std::string items = "ID BagType\n";
  for (int64_t id = 20000; id < 20500; ++id) items += str(id, " 1\n");
  headless::config::setTable("Item", items);
  init_script();
  SessionManager::beginSession();
}

void bagListOfTheLogin(benchmark::State& state) {
  start();
  auto list = fullBags(20000, 500);
  // Encoded once, so that the loop pays for reading the bytes but not for writing them.
  std::string bytes = encode(list);
  for (auto _ : state) headless::net::receive(msg::GS2U_item_bag_list::id, bytes);
}
BENCHMARK(bagListOfTheLogin)->Unit(benchmark::kMicrosecond);

void countOfAnItem(benchmark::State& state) {
  start();
  headless::net::receive(fullBags(20000, 500));
  int64_t i = 0;
  // As 7 and 500 share no factor, the lookups pass through all 500 ids before one repeats.
  for (auto _ : state) benchmark::DoNotOptimize(ItemBags::countOf(20000 + (i += 7) % 500));
}
BENCHMARK(countOfAnItem);

}  // namespace
