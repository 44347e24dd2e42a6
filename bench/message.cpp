#include "core/message.h"

#include <benchmark/benchmark.h>

#include "core/start.h"
#include "headless/Networker.h"
#include "schema/DungeonManager.h"
#include "schema/ServerSwitchManager.h"

using namespace layer;

namespace {

int64_t sum;
template <int N>
void add(const msg::GS2U_RequestEnterMapResult& reply) {
  sum += reply.m_id + N;
}

// From the bytes of a record to three features that handle it.
void recordArrivesForThreeHandlers(benchmark::State& state) {
  init_script();
  for (auto handler : {add<0>, add<1>, add<2>})
    message::reg(msg::GS2U_RequestEnterMapResult::id, message::handler(handler));
  std::string bytes = encode(msg::GS2U_RequestEnterMapResult{.m_id = 5, .m_x = 12.5, .m_y = 7});
  for (auto _ : state) headless::net::receive(msg::GS2U_RequestEnterMapResult::id, bytes);
  benchmark::DoNotOptimize(sum);
}
BENCHMARK(recordArrivesForThreeHandlers);

// A record that no feature handles now, such as the ranks of an activity whose screen is closed.
void recordArrivesForNobody(benchmark::State& state) {
  init_script();
  msg::GS2U_ActivityOpenList all;
  for (int64_t id = 1; id <= 200; ++id) all.m_activity_list.push_back({id});
  message::unreg(all.id);
  const std::string bytes = encode(all);
  for (auto _ : state) headless::net::receive(all.id, bytes);
}
BENCHMARK(recordArrivesForNobody);

}  // namespace
