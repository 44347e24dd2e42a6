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
#include "core/Schema.h"
#include "core/handler.h"
#include "host/Callback.h"

// A kind of server message. The generator writes one for each record of the schema files:
//   const RecordType GS2U_ShopBuyRet::type{id, shape, &makeRecord<GS2U_ShopBuyRet>};
struct RecordType {
  using Made = std::unique_ptr<void, void (*)(void*)>;

  uint16_t id;
  const Shape& shape;
  Made (*make)();  // an empty record of this kind

  RecordType(uint16_t id, const Shape& shape, decltype(make) make);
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

// The record that answers a request.
struct Awaited {
  uint16_t id = 0;
  bool quietly = false;
  uint16_t news = 0;                             // that also has to come before the request is over
  bool (*answers)(const void* reply) = nullptr;  // nothing: whatever comes does
  int64_t (*count)() = nullptr;                  // what the news has to change; nothing: any news will do

  // Where the same record also tells what others do: only one of which isMine(reply) is true answers.
  template <auto isMine>
  constexpr Awaited when() const {
    Awaited mine = *this;
    mine.answers = [](const void* reply) { return ask(isMine, reply); };
    return mine;
  }

  // Where the news tells many things: it counts once this number is another.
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
// Holds the player up until it has come. With News, what was asked for stays under way until that has come, too:
// where the answer is good, and the new count is told apart.
template <class Reply, class News = void>
inline constexpr Awaited awaiting = [] {
  if constexpr (std::is_void_v<News>) return Awaited{Reply::id};
  else return Awaited{Reply::id, false, News::id};
}();
template <class Reply, class News = void>  // doesn't hold them up
inline constexpr Awaited answeredBy = [] {
  Awaited quiet = awaiting<Reply, News>;
  quiet.quietly = true;
  return quiet;
}();
inline constexpr Awaited unanswered{0, true};  // no record answers: the host does

// What follows a request: one of the two runs, once.
//
//   then       the answer has come, and all who hear it have run
//   otherwise  it says no, the server has refused something without telling what, 10 seconds have passed in
//              silence, or there is no connection
//
// On another map, and once the player has left, neither does. For a screen that may have closed: whileHere(...).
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

void _SendMessage(const RecordType& type, const void* record, Awaited reply, After after = {});
bool sendOnce(const RecordType& type, const void* record, Awaited reply, After after);
bool asked(const RecordType& type, void* record);
bool isUnderWay(const RecordType& type, const void* record);
bool underWay(const RecordType& type, void* record);
Callback<> again();  // asks once more what the record being handled answers; nobody is held up

// For a request that another feature has sent: the latest that awaits this reply, or the latest of all. False:
// there is none, and nothing runs.
bool follow(uint16_t reply, After after);
void refuse();        // in a handler: the record says no. refused(code) and its like call it
void holdNobodyUp();  // the server has talked, and its answer may take long
int64_t latest();     // the number of the last request that awaits an answer

void reg(uint16_t id, Handler handler);
void unreg(uint16_t id, Handler handler);
void unreg(uint16_t id);  // every handler of the id, whoever registered it
bool holds(uint16_t id, Handler handler);
bool nilreg(uint16_t id);
int64_t handlers();                         // of all ids together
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
struct Packed {
  const RecordType* type = nullptr;
  std::string bytes;
};
Packed create(
    std::string_view name, const Value& fields = {});  // a list of the fields' values, in their order
void _SendMessage(const Packed& record, Awaited reply = {}, After after = {});

// What the host calls: once for each record that arrived, and once the game server is ready.
Value hook(uint16_t id);  // true when handlers ran, false when there were none, nothing without an id
void sendcachemsg();
void clearcache();
void update(double frameTime);  // each frame

// Marks of replies that a sender waits for without holding the player up.
void syn(uint16_t id);
bool wait(uint16_t id);
void ack(uint16_t id);
void ack_all();

}  // namespace message

// Sends what costs nothing. After a lost connection it is asked again. With something that follows, the same
// question pressed again goes out once, for the last wish.
template <class Record>
void send(const Record& record, Awaited reply = {}, After after = {}) {
  message::_SendMessage(Record::type, &record, reply, std::move(after));
}

// Sends what costs something: one request of a kind at a time, until it is over: answered, refused, lost with the
// connection or 10 seconds old. False: it was held back. Without a connection the player is told so, and nothing
// goes out later.
template <class Record>
bool sendOnce(const Record& record, Awaited reply, After after = {}) {
  return message::sendOnce(Record::type, &record, reply, std::move(after));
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
