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

// A request's schema tells what it awaits, and a call only where it differs:
//
//   send(request)                   as the schema says
//   send(request, quietly)          here nobody is held up
//   send(request, each)             it costs something, but the next one is meant as well
//   send(request, forFree)          here it takes nothing: after a lost connection it is asked again
//   send(request, when<isMine>())   the same record also tells what others do: this one answers
//   send(request, until(count))     the news tells many things: it counts once this number is another
inline constexpr Awaited quietly{.quietly = true};
inline constexpr Awaited each{.each = true};
inline constexpr Awaited forFree{.free = true};
inline constexpr Awaited quietlyForFree{.quietly = true, .free = true};
template <auto isMine>
constexpr Awaited when() {
  return Awaited().when<isMine>();
}
template <class News = void>  // that only this call awaits; without it the schema's
constexpr Awaited until(int64_t (*changes)()) {
  if constexpr (std::is_void_v<News>) return Awaited().until(changes);
  else return Awaited{.news = News::id}.until(changes);
}

// What follows a request: one of the two runs, once.
//
//   then       the answer has come, and all who hear it have run
//   otherwise  it says no, the server has refused something without telling what, 10 seconds have passed in
//              silence, or there is no connection
//
// On another map `then` doesn't run. `otherwise` takes back there what was noted, and opens nothing: the player is
// elsewhere (core/elsewhere.h). Once they have left, neither runs. For a screen that may have closed: whileHere(...).
struct After {
  Callback<> then = {}, otherwise = {};
};

namespace message {

inline constexpr std::string_view reconnected = "ioc_reconnect";  // the event: the connection was made anew
// The event: something is under way no longer, though no good answer has come.
inline constexpr std::string_view givenUp = "RequestsGivenUp";
inline constexpr std::string_view heard = "RecordHeard";  // The event: all handlers of a record have run

using Handler = HandlerList<const void*>::Handler;

template <class Record>
Handler handler(void (*function)(const Record&)) {
  return {reinterpret_cast<void*>(function), [](void* f, const void* record) {
            reinterpret_cast<void (*)(const Record&)>(f)(*static_cast<const Record*>(record));
          }};
}

bool sendUntyped(const RecordType& type, const void* record, Awaited here = {}, After after = {});
bool asked(const RecordType& type, void* record);
bool isUnderWay(const RecordType& type, const void* record);
bool underWay(const RecordType& type, void* record);
Callback<> repeatedRequest();  // asks once more what the record being handled answers; nobody is held up

// For a request that another feature has sent: the latest that awaits this reply, or the latest of all. False:
// there is none, and nothing runs.
bool follow(uint16_t reply, After after);
void refuse();        // in a handler: the record says no, though neither its error code nor its result does
void holdNobodyUp();  // the server has talked, and its answer may take long

const void* answer(uint16_t reply);
template <class Reply>
const Reply& answer() {  // in what follows a request: what answered it; an empty one where nothing did
  static const Reply none;
  const void* reply = answer(Reply::id);
  return reply ? *static_cast<const Reply*>(reply) : none;
}

void reg(uint16_t id, Handler handler);
void unreg(uint16_t id, Handler handler);
void unreg(uint16_t id);  // every handler of the id, whoever registered it
bool holds(uint16_t id, Handler handler);
bool hasNoHandler(uint16_t id);
int64_t handlerCount();                     // of all ids together
void forget(uint16_t id, Handler handler);  // its target goes away

[[nodiscard]] Subscription subscribe(uint16_t id, Function<void(const void*)> handler);
template <class Record, class F>
[[nodiscard]] Subscription subscribe(F handler) {
  return subscribe(Record::id, [handler = std::move(handler)](const void* record) mutable {
    if constexpr (std::invocable<F&, const Record&>) handler(*static_cast<const Record*>(record));
    else handler();
  });
}

// A record in the form in which it travels, for those that know its kind only by name.
struct PackedRecord {
  const RecordType* type = nullptr;
  std::string bytes;
};
PackedRecord create(
    std::string_view name, const Value& fields = {});  // a list of the fields' values, in their order
bool sendUntyped(PackedRecord record, Awaited here = {}, After after = {});

void update(double frameTime);  // each frame

// Marks of replies that a sender waits for without holding the player up.
void awaitReply(uint16_t id);
bool awaitsReply(uint16_t id);
void stopAwaiting(uint16_t id);
void forgetAwaited();

}  // namespace message

// Sends a request. Its schema tells what answers it, and whether it costs something:
//
//   asks    After a lost connection it is asked again. With something that follows, the same question pressed again
//           goes out once, for the last wish.
//   costs   One request of a kind at a time, until it is over: answered, refused, lost with the connection or
//           10 seconds old. Whoever presses another one meanwhile is told so. Without a connection the player is
//           told as well, and nothing goes out later; what a lost one took along doesn't go out again.
//           After a good answer the same one rests a moment, unless a handler sends it. After a refusal that doesn't
//           tell of what, it is held back for 2 seconds: with `each` that record alone. Whoever agrees to a question
//           that was asked before their last purchase of that kind had come is told so, and buys nothing.
// False: it was held back.
template <class Record>
bool send(const Record& record, Awaited here = {}, After after = {}) {
  return message::sendUntyped(Record::type, &record, here, std::move(after));
}
template <class Record>
bool send(const Record& record, After after) {
  return send(record, {}, std::move(after));
}

// Whether exactly this was asked for and isn't over: what it buys or claims can't be had now.
template <class Record>
bool isUnderWay(const Record& record) {
  return message::isUnderWay(Record::type, &record);
}
template <class Record>
std::optional<Record> underWay() {  // the latest of this kind
  std::optional<Record> record(std::in_place);
  if (!message::underWay(Record::type, &*record)) record.reset();
  return record;
}

// In a handler: the request that this record answers. Nothing for news, and for the answer to another one.
template <class Request>
std::optional<Request> asked() {
  std::optional<Request> request(std::in_place);
  if (!message::asked(Request::type, &*request)) request.reset();
  return request;
}

// Whether it answers one whose field says this: answersMine(&msg::U2GS_DefTowerDel::m_index, tower).
template <class Request, class Field>
bool answersMine(Field Request::* field, const std::type_identity_t<Field>& mine) {
  const auto request = asked<Request>();
  return request && *request.*field == mine;
}

// A module's handlers of server messages:
//
//   const Handlers handlers{GS2U_ShopBuyRet, GS2U_ShopList};
//
// They hear from the login to the logout. Whoever has to hear ahead of others, or at other times, calls reg
// and unreg.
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

  static void regAll();  // that nobody binds otherwise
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
