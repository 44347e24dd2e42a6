/*
 * Times encoding and decoding for two extremes: a small record with ten fields of mixed kinds, and
 * a message with a thousand rows. Both records live at namespace scope, because the benchmarks
 * take them as template arguments by reference.
 */
#include "core/codec.h"

#include <benchmark/benchmark.h>

#include "core/message.h"
#include "schema/AlbumManager.h"

using namespace layer;

namespace {

struct Reply {
  int64_t m_errorCode = 0, m_id = 0, m_num = 0, m_left = 0, m_time = 0, m_level = 0, m_vip = 0;
  bool m_bind = false;
  double m_rate = 0;
  std::string m_name{};
  static const RecordType type;
};
// Integers are int64_t in memory whatever their kind here, so a value must fit the kind:
// 1700000000 fits u32, and 80 fits i16.
constexpr Field fields[] = {
    {"m_errorCode", FieldKind::i32, offsetof(Reply, m_errorCode)},
    {"m_id", FieldKind::i64, offsetof(Reply, m_id)},
    {"m_num", FieldKind::u32, offsetof(Reply, m_num)},
    {"m_left", FieldKind::u16, offsetof(Reply, m_left)},
    {"m_time", FieldKind::u32, offsetof(Reply, m_time)},
    {"m_level", FieldKind::i16, offsetof(Reply, m_level)},
    {"m_vip", FieldKind::u8, offsetof(Reply, m_vip)},
    {"m_bind", FieldKind::flag, offsetof(Reply, m_bind)},
    {"m_rate", FieldKind::f32, offsetof(Reply, m_rate)},
    {"m_name", FieldKind::text, offsetof(Reply, m_name)}};
constexpr Shape shape{"Reply", fields, 34};
const RecordType Reply::type{1, shape, &makeRecord<Reply>};
const Reply reply{.m_id = 5, .m_time = 1700000000, .m_level = 80, .m_rate = 0.5, .m_name = "short text"};

const msg::GS2U_CardFetterUpdate rows = [] {
  msg::GS2U_CardFetterUpdate rows;
  for (int64_t id = 1; id <= 1000; ++id) rows.m_cfs.push_back({id, id % 10});
  return rows;
}();

template <auto& record>
void decodes(benchmark::State& state) {
  std::string bytes = encode(record);
  for (auto _ : state) {
    // A new record for each round, so that rows can't gather from one round to the next; its
    // construction and destruction count in the time.
    std::remove_cvref_t<decltype(record)> decoded;
    benchmark::DoNotOptimize(decode(bytes, decoded));
    benchmark::DoNotOptimize(decoded);
  }
}
BENCHMARK(decodes<reply>)->Name("decodeTenFields");
BENCHMARK(decodes<rows>)->Name("decodeAThousandRows");

template <auto& record>
void encodes(benchmark::State& state) {
  for (auto _ : state) benchmark::DoNotOptimize(encode(record));
}
BENCHMARK(encodes<reply>)->Name("encodeTenFields");
BENCHMARK(encodes<rows>)->Name("encodeAThousandRows");

}  // namespace
