#include "core/codec.h"

#include <benchmark/benchmark.h>

#include "core/message.h"

namespace {

struct Reply {
  int64_t m_errorCode = 0, m_id = 0, m_num = 0, m_left = 0, m_time = 0, m_level = 0, m_vip = 0;
  bool m_bind = false;
  double m_rate = 0;
  std::string m_name{};
  static const RecordType type;
};
constexpr Field fields[] = {
    {"m_errorCode", Kind::i32, offsetof(Reply, m_errorCode)},
    {"m_id", Kind::i64, offsetof(Reply, m_id)},
    {"m_num", Kind::u32, offsetof(Reply, m_num)},
    {"m_left", Kind::u16, offsetof(Reply, m_left)},
    {"m_time", Kind::u32, offsetof(Reply, m_time)},
    {"m_level", Kind::i16, offsetof(Reply, m_level)},
    {"m_vip", Kind::u8, offsetof(Reply, m_vip)},
    {"m_bind", Kind::flag, offsetof(Reply, m_bind)},
    {"m_rate", Kind::f32, offsetof(Reply, m_rate)},
    {"m_name", Kind::text, offsetof(Reply, m_name)}};
constexpr Shape shape{"Reply", fields, 34};
const RecordType Reply::type{1, shape, &makeRecord<Reply>};
const Reply reply{.m_id = 5, .m_time = 1700000000, .m_level = 80, .m_rate = 0.5, .m_name = "short text"};

void decodeTenFields(benchmark::State& state) {
  std::string bytes = encode(reply);
  for (auto _ : state) {
    Reply decoded;
    benchmark::DoNotOptimize(decode(bytes, decoded));
    benchmark::DoNotOptimize(decoded);
  }
}
BENCHMARK(decodeTenFields);

void encodeTenFields(benchmark::State& state) {
  for (auto _ : state) benchmark::DoNotOptimize(encode(reply));
}
BENCHMARK(encodeTenFields);

}  // namespace
