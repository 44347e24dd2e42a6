#include "Config/Table.h"

#include <benchmark/benchmark.h>

#include "core/start.h"
#include "core/str.h"
#include "headless/ConfigManager.h"
#include "schema/Relic.h"

namespace {

void give() {
  std::string text = "ID\tLocation\tLv\tIndex\tLvMax\tType\tNeed\tAttrAdd\tRelicScore\n";
  for (int i = 0; i < 10000; ++i)
    text += str(i / 1000, "\t", i / 100 % 10, "\t", i % 100, "\t", i / 1000, "_", i / 100 % 10, "_", i % 100,
                "\t100\t3\t[[1001,", i, "],[1002,5]]\t[[1,100],[2,200]]\t", i, "\n");
  headless::config::setTable("RelicArrayLevel", text);
}

void tenThousandRowsLoad(benchmark::State& state) {
  give();
  for (auto _ : state) {
    state.PauseTiming();
    AnyModuleState::renewAll();
    state.ResumeTiming();
    RelicArrayLevelData.Load();
  }
}
BENCHMARK(tenThousandRowsLoad)->Unit(benchmark::kMillisecond);

void rowIsFoundByItsKey(benchmark::State& state) {
  give();
  AnyModuleState::renewAll();
  int64_t i = 0;
  for (auto _ : state) {
    i = (i + 7) % 100;
    benchmark::DoNotOptimize(RelicArrayLevelData.Get(key(i % 10, 3, i))->RelicScore);
  }
}
BENCHMARK(rowIsFoundByItsKey);

}  // namespace
