#include <benchmark/benchmark.h>

#include "core/str.h"
#include "features/testers/TextPattern.h"

using namespace layer;

namespace {

// The search for a text in the descriptions of 30,000 items.
void searchItems(benchmark::State& state) {
  std::vector<std::string> items;
  for (int i = 0; i < 30000; ++i) items.push_back(str(i % 12, "阶护符", i, "的碎片"));
  for (auto _ : state) {
    const TextPattern pattern("护符.*99");
    benchmark::DoNotOptimize(
        std::ranges::count_if(items, [&](const std::string& item) { return pattern.isIn(item); }));
  }
}
BENCHMARK(searchItems);

}  // namespace
