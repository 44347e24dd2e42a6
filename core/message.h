#pragma once
#include <cstdint>
#include <initializer_list>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "core/HandlerList.h"
#include "core/eventHub.h"
#include "core/records.h"
#include "host/Callback.h"

namespace layer {

// How a request is sent. Its schema says that for every call; a call adds only where it differs:
//
//   send(request)                   as the schema says
//   send(request, quietly)          here the player may go on while it waits for its answer
//   send(request, each)             it costs something, but the next one needn't wait for it
//   send(request, forFree)          here it costs nothing: after a lost connection it is sent again
//   send(request, when<isMine>())   its reply also tells what others do: isMine(reply) picks the answer
//   send(request, until(count))     its news comes for many reasons: it is over once count() changes
inline constexpr Awaited quietly{.quietly = true};
inline constexpr Awaited each{.each = true};
inline constexpr Awaited forFree{.free = true};
inline constexpr Awaited quietlyForFree{.quietly = true, .free = true};
template <auto isMine>
constexpr Awaited when() {
  return Awaited().when<isMine>();
}
// With a record's type in place of the default, this call awaits that record; otherwise the news that the
// schema tells.
template <class News = void>
constexpr Awaited until(int64_t (*changes)()) {
  if constexpr (std::is_void_v<News>) return Awaited().until(changes);
  else return Awaited{.news = News::id}.until(changes);
}

// What to do once a request is over. One of the two runs, once:
//
//   then       a good answer has come, and all its handlers have run
//   otherwise  the answer says no, the request was held back or lost with the connection, the server has
//              refused something without telling what, or 10 seconds have passed in silence
//
// Once the player is on another map, a good answer runs nothing. `otherwise` still runs there, to take back
// what was noted, and opens no screen (core/elsewhere.h). After the player has logged out, neither runs. A
// screen that may have closed meanwhile wraps them in whileHere(...).
struct After {
  Callback<> then = {}, otherwise = {};
};

namespace message {

// Event: the connection was made anew.
inline constexpr std::string_view reconnected = "ioc_reconnect";
// Event: a request that costs something has ended without a good answer, or by the change that it awaited
// (`until`). Screens that show it as under way draw themselves again.
inline constexpr std::string_view givenUp = "RequestsGivenUp";
// Event: all handlers of a record have run.
inline constexpr std::string_view recordHandled = "RecordHeard";

using Handler = HandlerList<const void*>::Handler;

template <class Record>
Handler handler(void (*function)(const Record&)) {
  return {reinterpret_cast<void*>(function), [](void* f, const void* record) {
            reinterpret_cast<void (*)(const Record&)>(f)(*static_cast<const Record*>(record));
          }};
}

// send, asked, isUnderWay and underWay, at the end of this file, call these with the record's type.
bool sendUntyped(const RecordType& type, const void* record, Awaited here = {}, After after = {});
bool asked(const RecordType& type, void* record);
bool isUnderWay(const RecordType& type, const void* record);
bool underWay(const RecordType& type, void* record);
// In a handler: a callback that sends the request again that is being answered, without holding the player
// up. It is empty for news.
Callback<> repeatedRequest();

// Lets `after` follow a request that another feature has sent: the latest one that awaits this reply, or with
// 0 the latest of all. False: none is under way, and nothing runs.
bool follow(uint16_t reply, After after);
// In a handler: the answer counts as a no, though neither its error code nor its result says so.
void refuse();
// Lets the player go on, whatever was asked: the server is there, but its answer may take long.
void holdNobodyUp();

const void* answer(uint16_t reply);
// In `then` and `otherwise`: the reply to the request. Its fields are empty if none has come.
template <class Reply>
const Reply& answer() {
  static const Reply none;
  const void* reply = answer(Reply::id);
  return reply ? *static_cast<const Reply*>(reply) : none;
}

void reg(uint16_t id, Handler handler);
void unreg(uint16_t id, Handler handler);
void unreg(uint16_t id);  // removes all handlers of the record, whoever has added them
bool holds(uint16_t id, Handler handler);
bool hasNoHandler(uint16_t id);
int64_t handlerCount();                     // those of all records together
void forget(uint16_t id, Handler handler);  // removes a handler whose target is being destroyed

[[nodiscard]] Subscription subscribe(uint16_t id, Function<void(const void*)> handler);
template <class Record, class F>
[[nodiscard]] Subscription subscribe(F handler) {
  return subscribe(Record::id, [handler = std::move(handler)](const void* record) mutable {
    if constexpr (std::invocable<F&, const Record&>) handler(*static_cast<const Record*>(record));
    else handler();
  });
}

// A record as bytes, as it travels, for callers that know its type only by name.
struct PackedRecord {
  const RecordType* type = nullptr;
  std::string bytes;
};
// `fields` is a list of the fields' values, in the order of the schema. Without it they are empty.
PackedRecord create(std::string_view name, const Value& fields = {});
bool sendUntyped(PackedRecord record, Awaited here = {}, After after = {});

void update(double frameTime);  // the timer calls it in each frame

// For features that wait for a reply by themselves, without holding the player up: awaitReply marks it,
// awaitsReply tells whether it is still to come, stopAwaiting gives it up. The last two also concern requests
// that await it.
void awaitReply(uint16_t id);
bool awaitsReply(uint16_t id);
void stopAwaiting(uint16_t id);
void forgetAwaited();

}  // namespace message

// Sends a request to the server. Its schema tells what answers it, and whether it asks or costs something:
//
//   asks    After a lost connection it is sent again. If `after` is given and the same request still waits
//           for its answer, no second one goes out, and only the latest `after` runs.
//   costs   It spends or claims something, so it never goes out twice:
//           - One of its type is under way at a time, until it is answered, refused, lost with the connection
//             or 10 seconds old. Whoever presses another one meanwhile reads that the last isn't over.
//           - Without a connection the player is told so, and it isn't sent later either.
//           - For a moment after a good answer the same press counts for nothing. Handlers may send it.
//           - After a refusal that doesn't tell what was refused, its type is held back for 2 seconds, or
//             with `each` only the same record.
//           - If the player says yes to a question that is older than the answer to their last purchase of
//             the same thing, they are told so, and nothing is bought (core/QuestionMoment.h).
//
// False: it was held back.
template <class Record>
bool send(const Record& record, Awaited here = {}, After after = {}) {
  return message::sendUntyped(Record::type, &record, here, std::move(after));
}
template <class Record>
bool send(const Record& record, After after) {
  return send(record, {}, std::move(after));
}

// Whether this very request is under way. Then the player can't buy or claim the same once more.
template <class Record>
bool isUnderWay(const Record& record) {
  return message::isUnderWay(Record::type, &record);
}
// The latest request of this type that is under way; empty: none.
template <class Record>
std::optional<Record> underWay() {
  std::optional<Record> record(std::in_place);
  if (!message::underWay(Record::type, &*record)) record.reset();
  return record;
}

// In a handler: the request that the record answers. Empty if the record is news, or answers a request of
// another type.
template <class Request>
std::optional<Request> asked() {
  std::optional<Request> request(std::in_place);
  if (!message::asked(Request::type, &*request)) request.reset();
  return request;
}

// In a handler: whether the record answers a request with this value in that field:
// answersMine(&msg::U2GS_DefTowerDel::m_index, tower)
template <class Request, class Field>
bool answersMine(Field Request::* field, const std::type_identity_t<Field>& mine) {
  const auto request = asked<Request>();
  return request && *request.*field == mine;
}

// A module's handlers of server messages:
//
//   const Handlers handlers{GS2U_ShopBuyRet, GS2U_ShopList};
//
// They are bound from the login to the logout. A module whose handlers have to run ahead of others, or at
// other times, calls reg and unreg itself.
class Handlers {
 public:
  template <class... Record>
  Handlers(void (*... functions)(const Record&)) : bound_{{Record::id, message::handler(functions)}...} {
    enrol();
  }
  Handlers(const Handlers& other) : bound_(other.bound_) { enrol(); }
  ~Handlers();

  void reg() const;  // binding them twice changes nothing
  void unreg() const;

  static void regAll();  // all those whose modules don't call reg
  static void unregAll();

 private:
  struct Bound {
    uint16_t id;
    message::Handler handler;
  };
  void enrol();
  void bind() const;

  std::vector<Bound> bound_;
  mutable bool isBoundApart_ = false;
};

}  // namespace layer
