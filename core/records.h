#pragma once
#include <cstdint>
#include <memory>
#include <string_view>
#include <vector>

#include "core/Schema.h"
#include "core/Value.h"

namespace layer {

// The records that travel between the game and its servers, and what the host calls when one has arrived. core/message.h
// has what features do with them.

// What a request awaits.
struct Awaited {
  uint16_t reply = 0;  // the record that answers; 0: none does
  uint16_t news = 0;   // that also has to come before the request is over, where the answer is good
  bool costs = false;
  bool quietly = false;                          // the player isn't held up until it has come
  bool each = false;                             // it costs, and none holds back the next
  bool free = false;                             // it costs nothing, whatever the schema says
  bool (*answers)(const void* reply) = nullptr;  // nothing: whatever comes does
  int64_t (*count)() = nullptr;                  // what the news has to change; nothing: any news will do

  template <auto isMine>
  constexpr Awaited when() const {
    Awaited mine = *this;
    mine.answers = [](const void* record) { return ask(isMine, record); };
    return mine;
  }
  constexpr Awaited until(int64_t (*changes)()) const {
    Awaited counting = *this;
    counting.count = changes;
    return counting;
  }

 private:
  template <class Reply>
  static bool ask(bool (*isMine)(const Reply&), const void* reply) {
    return isMine(*static_cast<const Reply*>(reply));
  }
};

// A kind of server message. The generator writes one for each record of the schema files:
//   const RecordType U2GS_ShopBuy::type{id, shape, &makeRecord<U2GS_ShopBuy>, {GS2U_ShopBuyRet's id}};
struct RecordType {
  using Made = std::unique_ptr<void, void (*)(void*)>;

  uint16_t id;
  const Shape& shape;
  Made (*make)();   // an empty record of this kind
  Awaited awaited;  // by a request

  RecordType(uint16_t id, const Shape& shape, decltype(make) make, Awaited awaited = {});
  std::string_view name() const { return shape.name; }
  const RecordType* next;
};

template <class Record>
RecordType::Made makeRecord() {
  return {new Record(), [](void* record) { delete static_cast<Record*>(record); }};
}

// The records by name and by id; nothing for one that no schema file knows.
const RecordType* findRecord(std::string_view name);
const RecordType* findRecord(uint16_t id);
std::vector<const RecordType*> recordTypes();  // all of them, by id

namespace message {

// Once for each record that arrived, and once the game server is ready.
Value hook(uint16_t id);  // true when handlers ran, false when there were none, nothing without an id
void sendcachemsg();
void clearcache();

}  // namespace message
}  // namespace layer
