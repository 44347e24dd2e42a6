/*
 * Times an event passed to ten listeners, once as plain functions and once as closures that are
 * held as subscriptions, and the start of the whole layer.
 */
#include <benchmark/benchmark.h>

#include "core/eventHub.h"
#include "core/start.h"

using namespace layer;

namespace {

int64_t sum;
// Each N makes a function of its own, so ten different handlers are registered. One event with 5
// adds 10 * 5 + 45 = 95.
template <int N>
void add(const Value& value) {
  sum += value.whole() + N;
}

void namedEventToTenHandlers(benchmark::State& state) {
  init_script();
  for (auto handler : {add<0>, add<1>, add<2>, add<3>, add<4>, add<5>, add<6>, add<7>, add<8>, add<9>})
    eventHub::reg("BenchedEvent", handler);
  for (auto _ : state) eventHub::emit("BenchedEvent", 5);
  benchmark::DoNotOptimize(sum);
}
BENCHMARK(namedEventToTenHandlers);

// The same for screens, each of which passes a function of its own.
void namedEventToTenScreens(benchmark::State& state) {
  init_script();
  // Holds the subscriptions for as long as the loop runs.
  std::vector<Subscription> kept;
  for (int64_t screen = 0; screen < 10; ++screen)
    kept.push_back(
        eventHub::subscribe("BenchedEvent", [screen](const Value& value) { sum += value.whole() + screen; }));
  for (auto _ : state) eventHub::emit("BenchedEvent", 5);
  benchmark::DoNotOptimize(sum);
}
BENCHMARK(namedEventToTenScreens);

void startOfTheLayer(benchmark::State& state) {
  for (auto _ : state) init_script();
}
BENCHMARK(startOfTheLayer)->Unit(benchmark::kMillisecond);

}  // namespace
