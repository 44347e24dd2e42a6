/*
 * Measures a table of 10,000 rows in two ways: how long it takes to load, and how long to find one
 * row by its key. Both start from the same text and renew the module states before they read.
 */
#include "config/Table.h"

#include <benchmark/benchmark.h>

#include <random>

#include "core/str.h"
#include "headless/ConfigManager.h"
#include "schema/Relic.h"

using namespace layer;

namespace {

// Row 1234 has relic 1, location 2 and level 34, and the index 1_2_34.
void give() {
  std::string text = "ID\tLocation\tLv\tIndex\tLvMax\tType\tNeed\tAttrAdd\tRelicScore\n";
  for (int i = 0; i < 10000; ++i)
    text +=
        str(i / 1000, "\t", i / 100 % 10, "\t", i % 100, "\t", i / 1000, "_", i / 100 % 10, "_", i % 100,
            "\t100\t3\t[[1001,", i, "],[1002,5]]\t[[1,100],[2,200]]\t", i, "\n");
  headless::config::setTable("RelicArrayLevel", text);
}

void tenThousandRowsLoad(benchmark::State& state) {
  give();
  for (auto _ : state) {
    // The states are renewed so that the next load starts afresh; the clock stands still
    // meanwhile.
    state.PauseTiming();
    AnyModuleState::renewAll();
    state.ResumeTiming();
    RelicArrayLevelData.load();
  }
}
BENCHMARK(tenThousandRowsLoad)->Unit(benchmark::kMillisecond);

// Rows are read at random, as in a game, so that neither the index nor the rows stay in the processor's
// fastest cache.
void randomRowIsFoundByItsKey(benchmark::State& state) {
  give();
  AnyModuleState::renewAll();
  std::minstd_rand random;
  auto below = [&](int64_t end) { return static_cast<int64_t>(random()) % end; };
  // Keys are drawn ahead to keep the generator out of the measured time. The ranges 10, 10 and 100
  // are those of the table, so each key has a row and the result can be used without a check for
  // null.
  std::vector<std::array<int64_t, 3>> keys(4096);
  for (auto& key : keys) key = {below(10), below(10), below(100)};
  size_t i = 0;
  for (auto _ : state) {
    auto [relic, location, level] = keys[++i % keys.size()];
    benchmark::DoNotOptimize(RelicArrayLevelData.Get(key(relic, location, level))->RelicScore);
  }
}
BENCHMARK(randomRowIsFoundByItsKey);

}  // namespace
