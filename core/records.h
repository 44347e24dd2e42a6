#pragma once
#include <cstdint>
#include <memory>
#include <string_view>
#include <vector>

#include "core/Schema.h"
#include "core/Value.h"

namespace layer {

// The records that travel between the game and its servers, and what the host calls when one has arrived.
// Features use core/message.h.

// What a request awaits, and how it is treated until then. Its schema tells that, and a call may change it
// (core/message.h).
struct Awaited {
  uint16_t reply = 0;    // the record that answers it; 0: none does
  uint16_t news = 0;     // a record that has to come as well before the request is over; 0: none
  bool costs = false;    // it spends or claims something
  bool quietly = false;  // the player may go on meanwhile
  bool each = false;     // it costs something, but the next one needn't wait for it
  bool free = false;     // it costs nothing here, whatever the schema says
  bool (*answers)(const void* reply) = nullptr;  // whether this reply is its answer; nullptr: any is
  int64_t (*count)() = nullptr;  // the number that the news has to change; nullptr: any news will do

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
  Awaited awaited;  // for a request: what it awaits

  RecordType(uint16_t id, const Shape& shape, decltype(make) make, Awaited awaited = {});
  std::string_view name() const { return shape.name; }
  const RecordType* next;  // in the list of all types
};

template <class Record>
RecordType::Made makeRecord() {
  return {new Record(), [](void* record) { delete static_cast<Record*>(record); }};
}

// A record's type by its name or id; nullptr if no schema file has it.
const RecordType* findRecord(std::string_view name);
const RecordType* findRecord(uint16_t id);
std::vector<const RecordType*> recordTypes();  // all of them, sorted by id

namespace message {

// The host calls hook for each record that arrives, and sendcachemsg once the game server is ready.
Value hook(uint16_t id);  // whether handlers take the record; empty if `id` is 0
void sendcachemsg();      // sends what has waited for the game server
void clearcache();        // forgets all requests

}  // namespace message
}  // namespace layer
