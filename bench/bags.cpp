#include <benchmark/benchmark.h>

#include "core/codec.h"
#include "core/start.h"
#include "core/str.h"
#include "features/bag/ItemBagBaseClass.h"
#include "features/start/MsgManager.h"
#include "headless/ConfigManager.h"
#include "headless/Networker.h"

namespace {

// 5,000 stacks in 60 bags, 500 of them in the normal one.
msg::GS2U_item_bag_list fullBags() {
  msg::GS2U_item_bag_list list;
  int64_t id = int64_t{1} << 40;
  for (int64_t bag = 1; bag <= 60; ++bag) {
    auto& items =
        list.m_bag_list.emplace_back(msg::GS2U_item_bag_list::Bag_list{bag, 500, 0, {}}).m_item_list;
    for (int64_t i = 0; i < (bag == 1 ? 500 : 76); ++i) items.push_back({++id, 20000 + i, 5, i % 2});
  }
  return list;
}

void start() {
  headless::config::clearTables();
  std::string items = "ID BagType\n";
  for (int64_t id = 20000; id < 20500; ++id) items += str(id, " 1\n");
  headless::config::setTable("Item", items);
  init_script();
  MsgManager::initGlobalMsg();
}

void bagListOfTheLogin(benchmark::State& state) {
  start();
  auto list = fullBags();
  std::string bytes = encode(list);
  for (auto _ : state) headless::net::receive(msg::GS2U_item_bag_list::id, bytes);
}
BENCHMARK(bagListOfTheLogin)->Unit(benchmark::kMicrosecond);

void countOfAnItem(benchmark::State& state) {
  start();
  headless::net::receive(fullBags());
  int64_t i = 0;
  for (auto _ : state) benchmark::DoNotOptimize(ItemBagBaseClass::GetItemCount(20000 + (i += 7) % 500));
}
BENCHMARK(countOfAnItem);

}  // namespace
