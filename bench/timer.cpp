/*
 * Times a tiny step of the timers, first with none waiting and then with 20 of each of two kinds.
 */
#include "core/timer.h"

#include <benchmark/benchmark.h>

#include "core/start.h"

using namespace layer;

namespace {

void frameWithNothingDue(benchmark::State& state) {
  init_script();
  for (int i = 0; i < state.range(0); ++i) {
    timer::delay(1e9, [] {});
    timer::callAt(86399, [] {});
  }
  for (auto _ : state) timer::update(1e-7);
}
BENCHMARK(frameWithNothingDue)->Arg(0)->Arg(20);

}  // namespace
