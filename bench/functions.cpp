/*
 * Times 1,000 calls of isLocked together as one round, after a record with the 550 even ids from 2
 * to 1100 has arrived, so half of the ids asked are in it.
 */
#include <benchmark/benchmark.h>

#include "core/start.h"
#include "headless/Networker.h"
#include "schema/GuideManager.h"
#include "shared/guides/GuideManager.h"

using namespace layer;

namespace {

// 1,000 questions about 1,100 functions, every other one open.
void asksWhatIsLocked(benchmark::State& state) {
  init_script();
  msg::GS2U_sendCloseFuncIDList open;
  for (int64_t id = 2; id <= 1100; id += 2) open.m_funcID_list.push_back(id);
  headless::net::receive(open);
  for (auto _ : state)
    for (int64_t id = 1; id <= 1000; ++id) benchmark::DoNotOptimize(GuideManager::isLocked(id));
}
BENCHMARK(asksWhatIsLocked);

}  // namespace
