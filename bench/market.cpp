/*
 * Measures how long it takes to pick the stacks that can be sold. The bags are handed over as an
 * argument, so neither a session nor a record is needed; the tables are set before the script
 * starts. The expected number of stacks is checked once before the loop.
 */
#include <benchmark/benchmark.h>

#include "core/start.h"
#include "core/str.h"
#include "features/exchange/Categories.h"
#include "headless/ConfigManager.h"

using namespace layer;

namespace {

// Which of 600 stacks in the bags can be sold, by 250 rows of categories.
void whatCanBeSold(benchmark::State& state) {
  headless::config::clearTables();
  std::string items = "ID ItemType DetailedType Character PriceType\n",
              categories =
                  "Part1 Part2 Part3 Part2Max Index LabelName ItemType DetailedType DetailedType2 "
                  "DetailedType3 UseType UseParam1 "
                  "UseParam2 UseParam3\n";
  for (int64_t id = 1; id <= 300; ++id)
    items += str(id, " ", 100 + id % 25, " ", id % 12, " ", id % 7, " [[1,5,1,9]]\n");
  for (int64_t row = 0; row < 250; ++row) {
    // Row 37 gives top 2, sub 3 and entry 3, thus the index 2_3_3, with item type 112 and detailed
    // type 1.
    const int64_t top = row / 25 + 1, sub = row % 25 / 5 + 1, entry = row % 5 + 1;
    categories += str(top, " ", sub, " ", entry, " 5 ", top, "_", sub, "_", entry, " x ");
    categories += str(100 + row % 25, " ", row / 25, " -1 -1 -1 -1 -1 -1\n");
  }
  headless::config::setTable("Item", items);
  headless::config::setTable("ItemTrade", categories);
  init_script();
  msg::GS2U_item_bag_list bags{.m_bag_list = {{.m_bag_type = 1}}};
  for (int64_t id = 1; id <= 600; ++id) bags.m_bag_list[0].m_item_list.push_back({id, id % 300 + 1, 1});
  // The rows cover 25 item types with the detailed types 0 to 9. Items have id % 12, so those with
  // 10 or 11 match no row: 50 of 300. Two stacks of each of the other 250 items make 500.
  if (MarketManager::sellable(bags, 0).size() != 500) return state.SkipWithError("other stacks can be sold");
  for (auto _ : state) benchmark::DoNotOptimize(MarketManager::sellable(bags, 0));
}
BENCHMARK(whatCanBeSold)->Unit(benchmark::kMicrosecond);

}  // namespace
