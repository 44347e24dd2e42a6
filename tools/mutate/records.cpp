/*
 * Makes records with random contents, encodes them and hands them to the game as if a server had
 * sent them. receiveAny() sends what nobody asked for, while answerAny() looks at the latest
 * requests and copies their ids into the answer. Some answers wait in lateAnswers, across calls
 * and logouts, until they are drawn or forgetLate() drops them. receiveFull() and flood() try size
 * and number instead.
 */
#include "tools/mutate/records.h"

#include "core/codec.h"
#include "core/str.h"
#include "headless/Frame.h"
#include "headless/Networker.h"
#include "tools/mutate/Step.h"
#include "tools/mutate/player.h"
#include "tools/mutate/randomValues.h"

namespace layer::mutate {
namespace {

namespace net = headless::net;

void fill(const Shape& shape, void* record) { generatedData::fill(shape, record, randomValues); }

// Fills a record up to the greatest length, in its lists or, without any, in its texts.
void fillToLimit(const Shape& shape, void* record) {
  constexpr size_t most = headless::Socket::longest;
  // Counted first, because the lists share the greatest length evenly, and texts get it only where
  // there are no lists.
  size_t lists = 0, texts = 0;
  for (const Field& field : shape.fields) {
    lists += field.kind == FieldKind::list;
    texts += field.kind == FieldKind::text;
  }
  for (const Field& field : shape.fields) {
    void* to = static_cast<char*>(record) + field.offset;
    if (field.kind == FieldKind::text && !lists)
      static_cast<std::string*>(to)->assign(most / texts - 100, 'x');
    if (field.kind != FieldKind::list) continue;
    const Field& item = *field.item;
    // A low estimate of an item's bytes. Only three quarters of the room are used, as items may
    // take more: with 60000 bytes, two lists and 30 bytes an item, each list gets 750 items.
    const size_t size = item.kind == FieldKind::record ? 4 + item.record->least : 8;
    const auto count = static_cast<int64_t>(most / lists / size * 3 / 4);
    auto next = static_cast<char*>(field.list->resize(to, count));
    // The first field of an item is taken for its id, or the item itself in a list of plain
    // values. If it has 64 bits it counts up from 0, so that no two items of a list share an id.
    const Field* id =
        item.kind == FieldKind::record && !item.record->fields.empty() ? item.record->fields.data() : &item;
    for (int64_t i = 0; i < count; ++i, next += field.list->stride) {
      generatedData::fill(item, next, randomValues, 1);
      if (id->kind == FieldKind::i64 || id->kind == FieldKind::u64)
        *reinterpret_cast<int64_t*>(next + id->offset) = i;
    }
  }
}

struct Sample {
  std::string bytes, text;
};

// A record that `fill` has filled, as bytes and as text. Empty if `fill` gives false.
Sample sampleOf(const RecordType& type, auto fill) {
  auto record = type.make();
  if (!fill(type.shape, record.get())) return {};
  return {encode(type.shape, record.get()), show(type.shape, record.get())};
}

Sample anySample(const RecordType& type) {
  return sampleOf(type, [](const Shape& shape, void* record) { return fill(shape, record), true; });
}

// Checks that bytes and text read back as the same record, and that a damaged text does no harm.
void readBack(const RecordType& type, const Sample& sample) {
  auto decoded = [&](const Shape& shape, void* record) { return decode(sample.bytes, shape, record); };
  // The inner function refers to the text and doesn't copy it, so the text must last until
  // sampleOf() is done.
  auto readFrom = [](const std::string& text) {
    return [&](const Shape& shape, void* record) {
      std::string error;
      return read(text, shape, record, error);
    };
  };
  // What can't be read gives an empty sample, which then counts as changed too.
  if (sampleOf(type, decoded).bytes != sample.bytes ||
      sampleOf(type, readFrom(sample.text)).text != sample.text)
    fail(str("comes back changed: ", sample.text));
  sampleOf(type, readFrom(damaged(sample.text)));
}

// Answers that answerAny() sends later.
std::vector<std::pair<const RecordType*, std::string>> lateAnswers;

// Gives an answer the same ids as the request, and mostly the code of success.
void answerTo(const headless::Record& request, const Shape& shape, void* answer) {
  const RecordType* type = findRecord(request.id);
  auto asked = type->make();
  decode(request.bytes, type->shape, asked.get());
  for (const Field& field : shape.fields) {
    // The kinds before f32 are whole numbers, and the code below reads and writes each as an
    // int64_t, however narrow its kind is.
    if (field.kind >= FieldKind::f32) continue;
    auto& value = *reinterpret_cast<int64_t*>(static_cast<char*>(answer) + field.offset);
    // The kind has to match as well as the name. A field copied from the request is never set to 0
    // below, even if its name has "rr" or "esult" in it.
    if (const Field* same = type->shape.find(field.name); same && same->kind == field.kind)
      value = *reinterpret_cast<const int64_t*>(static_cast<char*>(asked.get()) + same->offset);
    else if (
        (field.name.find("rr") != field.name.npos || field.name.find("esult") != field.name.npos) &&
        randomBelow(4))
      value = 0;
  }
}

}  // namespace

const std::vector<const RecordType*>& serverRecordTypes() {
  static const auto types = [] {
    auto types = recordTypes();
    // Names with "U2" in front are the game's own requests, such as U2GS_SelPlayerEnterGame.
    std::erase_if(types, [](auto type) { return type->name().starts_with("U2"); });
    return types;
  }();
  return types;
}

void receive(const RecordType& type, std::string_view bytes) {
  // Counts only what comes through here: logIn() and openAll() call net::receive() themselves.
  ++received;
  net::receive(type.id, bytes);
}

void receiveAny() {
  const RecordType& type = *anyOf(serverRecordTypes());
  Step step("receiving", type.name());
  const Sample sample = anySample(type);
  if (randomBelow(8) == 0) readBack(type, sample);
  // One record in eight arrives damaged, apart from the one in eight that is read back.
  receive(type, randomBelow(8) ? sample.bytes : damaged(sample.bytes));
}

std::string anyRecord(const RecordType& type) { return anySample(type).bytes; }

void answerAny() {
  if (!lateAnswers.empty() && randomBelow(8) == 0) {
    // A copy, since the entry may be erased before its bytes are sent. One time in four it stays
    // and can come again.
    const auto [type, bytes] = anyOf(lateAnswers);
    if (randomBelow(4)) std::erase(lateAnswers, std::pair(type, bytes));
    Step step("receiving late", type->name());
    return receive(*type, bytes);
  }
  std::vector<const RecordType*> due;
  for (auto type : serverRecordTypes())
    if (message::awaitsReply(type->id)) due.push_back(type);
  if (due.empty() || net::sentRecords().empty()) return;
  const RecordType& type = *anyOf(due);
  Step step("answering with", type.name());
  // The last four requests, or fewer if fewer were sent. They are used before receive() runs, as
  // the game may then send more and move the list.
  const auto requests = std::span(net::sentRecords()).last(std::min<size_t>(net::sentRecords().size(), 4));
  const Sample sample = sampleOf(type, [&](const Shape& shape, void* record) {
    fill(shape, record);
    answerTo(anyOf(requests), shape, record);
    return true;
  });
  // Two separate draws: of 64 answers, 49 come now only, 7 now and perhaps again later, 1 only
  // later, and 7 are lost.
  if (randomBelow(8) == 0) lateAnswers.emplace_back(&type, sample.bytes);
  if (randomBelow(8)) receive(type, sample.bytes);
}

void receiveFull(const RecordType& type) {
  const Sample sample = [&] {
    auto record = type.make();
    fillToLimit(type.shape, record.get());
    // The text stays empty, as only the bytes are needed here.
    return Sample{encode(type.shape, record.get()), {}};
  }();
  Step step(str("receiving ", sample.bytes.size(), " bytes of"), type.name());
  receive(type, sample.bytes);
  headless::runFrame(aFrame);
}
void forgetLate() { lateAnswers.clear(); }

void flood() {
  const RecordType& type = *anyOf(serverRecordTypes());
  Step step("receiving thousands of", type.name());
  auto record = type.make();
  fill(type.shape, record.get());
  const auto size = std::ssize(encode(type.shape, record.get()));
  constexpr int64_t most = 16 << 20;  // bytes in all: more would take too long
  // Records of 1000 bytes come 10000 times, those of 4000 bytes only 4194 times. A record without
  // any bytes counts as one byte, which avoids a division by zero.
  for (int64_t id = 1, count = std::min<int64_t>(10'000, most / std::max(size, int64_t{1})); id <= count;
       ++id) {
    // Only the first 64-bit field changes from record to record. Without one, all of them are the
    // same.
    for (const Field& field : type.shape.fields)
      if (field.kind == FieldKind::i64 || field.kind == FieldKind::u64) {
        *reinterpret_cast<int64_t*>(static_cast<char*>(record.get()) + field.offset) = id;
        break;
      }
    receive(type, encode(type.shape, record.get()));
    // A frame after each hundred lets the game work on them in between.
    if (id % 100 == 0) headless::runFrame(aFrame);
  }
}

}  // namespace layer::mutate
