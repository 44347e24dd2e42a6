#include "core/message.h"

#include "core/Hears.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/Trail.h"
#include "core/codec.h"
#include "core/noAnswer.h"
#include "core/print.h"
#include "core/safeText.h"
#include "core/timer.h"
#include "host/Networker.h"
#include "host/Texts.h"

namespace {

const RecordType*& newest() {
  static const RecordType* type = nullptr;
  return type;
}

struct Catalogue {
  std::unordered_map<std::string_view, const RecordType*> byName;
  std::unordered_map<uint16_t, const RecordType*> byId;
};
const Catalogue& catalogue() {
  static const Catalogue all = [] {
    Catalogue all;
    for (auto type = newest(); type; type = type->next) {
      all.byName.emplace(type->name(), type);
      all.byId.emplace(type->id, type);
    }
    return all;
  }();
  return all;
}

struct Receivers {
  const RecordType* type = nullptr;
  HandlerList<const void*> handlers;
};

struct Held {
  message::Packed record;
  Awaited reply;
};

struct Request {
  message::Packed record;
  uint16_t reply;
  double sent;
  bool once;               // it holds back the next of its kind
  bool mayBeOver = false;  // but then it doesn't
};

struct State {
  std::unordered_map<uint16_t, Receivers> receivers;
  std::vector<Held> held;         // until the game server is ready
  std::vector<Request> requests;  // whose answers are due, in their order
  message::Packed answered;       // the one that the record being handled answers
  std::set<uint16_t> awaited;     // replies for which the wait panel shows
  std::set<uint16_t> pending;     // replies that senders wait for by themselves
  std::set<uint16_t> unheard;     // noted in the log
  uint16_t refusal = 0;           // the record that refuses without telling what
  bool hostSchemas = false;
};
ModuleState<State> state;

Receivers* find(uint16_t id) {
  auto found = state->receivers.find(id);
  return found == state->receivers.end() ? nullptr : &found->second;
}

// What goes to the login server goes at once, and so does the login to the game server, which takes no
// request ahead of it; everything else waits for the game server.
bool goesAtOnce(std::string_view name) {
  static constexpr std::string_view ahead[] = {
      "U2LS_Login",
      "U2LS_Request_GameServerList",
      "U2LS_Request_SelGameServer",
      "U2LS_LoginQueue",
      "U2LS_LoginHistory",
      "U2LS_NewServerTime",
      "U2LS_Logout",
      "U2GS_RequestLogin"};
  return contains(ahead, name);
}

void hand(const message::Packed& record) {
  if (!state->hostSchemas) return Networker::Send(record.type->id, record.bytes);
  auto fields = record.type->make();
  decode(record.bytes, record.type->shape, fields.get());
  Networker::SendFields(record.type->name(), toValue(record.type->shape, fields.get()));
}

bool fillFromHost(const Shape& shape, void* record) {
  const bool isWhole = state->hostSchemas ? fromValue(Networker::ArrivedFields(), shape, record)
                                          : decode(Networker::Arrived(), shape, record);
  if (isWhole) makeNamesSafe(shape, record);
  return isWhole;
}

void forgetLost() {
  constexpr double longest = 10;  // so long an answer is due
  std::erase_if(state->requests, [now = timer::time()](const Request& request) {
    return std::abs(now - request.sent) >= longest;
  });
}

void remember(const message::Packed& record, uint16_t reply, bool once) {
  forgetLost();
  std::erase_if(state->requests, [&](const Request& request) {
    return request.mayBeOver && request.record.type == record.type;
  });
  state->requests.push_back({record, reply, timer::time(), once});
}

// Nobody knows which request was refused, or got lost with the connection: nothing waits any longer. An
// answer that comes all the same still finds what was asked.
void endWaits() {
  for (Request& request : state->requests) request.mayBeOver = true;
  if (state->awaited.empty()) return;
  state->awaited.clear();
  Networker::CloseWaitMsgPanel();
}

void miss() {
  endWaits();
  iochandler::onmsg(message::noAnswer);
}
const Hears madeAnew{message::reconnected, miss};

// Answers come in the order of the requests.
message::Packed takeAnswered(uint16_t reply) {
  if (state->requests.empty()) return {};
  forgetLost();
  auto request = std::ranges::find(state->requests, reply, &Request::reply);
  if (request == state->requests.end()) return {};
  message::Packed record = std::move(request->record);
  state->requests.erase(request);
  return record;
}

// While a record is handled; another one may arrive in the middle.
struct Answering {
  message::Packed before;
  explicit Answering(uint16_t reply) : before(std::exchange(state->answered, takeAnswered(reply))) {}
  Answering(const Answering&) = delete;
  ~Answering() { state->answered = std::move(before); }
};

}  // namespace

RecordType::RecordType(uint16_t id, const Shape& shape, decltype(make) make)
    : id(id), shape(shape), make(make), next(newest()) {
  newest() = this;
}

const RecordType* findRecord(std::string_view name) {
  auto found = catalogue().byName.find(name);
  return found == catalogue().byName.end() ? nullptr : found->second;
}

const RecordType* findRecord(uint16_t id) {
  auto found = catalogue().byId.find(id);
  return found == catalogue().byId.end() ? nullptr : found->second;
}

std::vector<const RecordType*> recordTypes() {
  std::vector<const RecordType*> types;
  for (const auto& [id, type] : catalogue().byId) types.push_back(type);
  std::ranges::sort(types, {}, &RecordType::id);
  return types;
}

namespace message {

Packed create(std::string_view name, const Value& fields) {
  const RecordType* type = findRecord(name);
  if (!type) {
    print_e("no server message " + std::string(name), "message");
    return {};
  }
  auto record = type->make();
  if (!fields.empty() && !fromValue(fields, type->shape, record.get())) {
    print_e("fields that " + std::string(name) + " doesn't have", "message");
    return {};
  }
  return {type, encode(type->shape, record.get())};
}

void _SendMessage(const RecordType& type, const void* record, Awaited reply) {
  _SendMessage(Packed{&type, encode(type.shape, record)}, reply);
}

namespace {
void sendRecord(const Packed& record, Awaited reply, bool once) {
  if (!record.type) return;
  if (!Networker::m_gameSeverMsgInited() && !goesAtOnce(record.type->name())) {
    state->held.push_back({record, {reply.id, true}});
    return;
  }
  if (reply.id) remember(record, reply.id, once);
  if (reply.id && !reply.quietly) {
    state->awaited.insert(reply.id);
    Networker::ShowWaitMsgPanel();
  }
  hand(record);
}
}  // namespace

void _SendMessage(const Packed& record, Awaited reply) { sendRecord(record, reply, false); }

bool sendOnce(const RecordType& type, const void* record, Awaited reply) {
  if (!Networker::m_gameSeverMsgInited()) {
    callFeature("CommonNotice.UpFloatText", {ScriptCallHost::String("Login_noConnection")});
    return false;
  }
  const Packed packed{&type, encode(type.shape, record)};
  forgetLost();
  for (const Request& request : state->requests)
    if (request.record.type == &type && request.once && !request.mayBeOver) return false;
  sendRecord(packed, reply, true);
  return true;
}

bool asked(const RecordType& type, void* record) {
  return state->answered.type == &type && decode(state->answered.bytes, type.shape, record);
}

void reg(uint16_t id, Handler handler) {
  const RecordType* type = findRecord(id);
  if (!type || !handler) return;
  Receivers& receivers = state->receivers[id];
  receivers.type = type;
  receivers.handlers.add(handler);
}

void unreg(uint16_t id, Handler handler) {
  if (Receivers* receivers = find(id)) receivers->handlers.remove(handler);
}

void unreg(uint16_t id) {
  if (Receivers* receivers = find(id)) receivers->handlers.clear();
}

void forget(uint16_t id, Handler handler) {
  if (Receivers* receivers = find(id)) receivers->handlers.forget(handler);
}

Subscription subscribe(uint16_t id, Function<void(const void*)> handler) {
  auto kept = std::make_unique<Function<void(const void*)>>(std::move(handler));
  Handler bound = HandlerList<const void*>::calling(*kept);
  reg(id, bound);
  return Subscription([id, kept = std::move(kept), bound] { forget(id, bound); });
}

bool holds(uint16_t id, Handler handler) {
  Receivers* receivers = find(id);
  return receivers && receivers->handlers.holds(handler);
}

bool nilreg(uint16_t id) {
  Receivers* receivers = find(id);
  return !receivers || receivers->handlers.empty();
}

int64_t handlers() {
  int64_t count = 0;
  for (const auto& [id, receivers] : state->receivers) count += receivers.handlers.size();
  return count;
}

Value hook(uint16_t id) {
  if (!id) return {};
  if (!state->awaited.empty() && state->awaited.erase(id)) Networker::CloseWaitMsgPanel();
  if (id == state->refusal) miss();
  const Answering answering(id);
  Receivers* receivers = find(id);
  if (!receivers || receivers->handlers.empty()) {
    if (const RecordType* type = findRecord(id); type && state->unheard.insert(id).second)
      print("nobody hears " + std::string(type->name()));
    return false;
  }
  const RecordType& type = *receivers->type;
  Trail trail("message", type.name());
  auto record = type.make();
  if (!fillFromHost(type.shape, record.get())) {
    print_e("a record that is no " + std::string(type.name()) + " was refused");
    return false;
  }
  receivers->handlers.run(record.get());
  if (!state->pending.empty()) state->pending.erase(id);
  return true;
}

void sendcachemsg() {
  if (!Networker::m_gameSeverMsgInited()) return;
  for (const Held& held : std::exchange(state->held, {}))
    guarded([&] { _SendMessage(held.record, held.reply); });
}

void clearcache() {
  endWaits();
  state->held.clear();
  state->requests.clear();
}

void syn(uint16_t id) { state->pending.insert(id); }
bool wait(uint16_t id) {  // marked, or named by a request that is on its way
  forgetLost();
  return state->pending.contains(id) || std::ranges::any_of(state->requests, [=](const Request& request) {
           return request.reply == id && !request.mayBeOver;
         });
}
void ack(uint16_t id) {
  state->pending.erase(id);
  takeAnswered(id);
}
void ack_all() { state->pending.clear(); }

namespace {

void OnLoad() {
  state->hostSchemas = Networker::USE_NETPROTO_GTS();
  if (auto refusal = findRecord("GS2U_GenErrorNotify")) state->refusal = refusal->id;
  Networker::RegisterScriptHooks();
}

}  // namespace

}  // namespace message

namespace {

std::vector<const Handlers*>& enrolled() {
  static std::vector<const Handlers*> all;
  return all;
}

}  // namespace

void Handlers::enrol() { enrolled().push_back(this); }
Handlers::~Handlers() { std::erase(enrolled(), this); }

void Handlers::bind() const {
  for (const auto& [id, handler] : bound_)
    if (!message::holds(id, handler)) message::reg(id, handler);
}
void Handlers::reg() const {
  isBoundApart_ = true;
  bind();
}
void Handlers::unreg() const {
  for (const auto& [id, handler] : bound_) message::unreg(id, handler);
}

void Handlers::regAll() {
  // Never in the linker's order. Who hears more of a subject, its own feature, hears first.
  std::ranges::sort(enrolled(), {}, [](const Handlers* handlers) {
    const auto& bound = handlers->bound_;
    return bound.empty() ? std::tuple(0, 0, 0)
                         : std::tuple(int(bound.front().id), -int(bound.size()), int(bound.back().id));
  });
  for (const Handlers* handlers : enrolled())
    if (!handlers->isBoundApart_) handlers->bind();
}
void Handlers::unregAll() {
  for (const Handlers* handlers : enrolled())
    if (!handlers->isBoundApart_) handlers->unreg();
}

MODULE("core/message", message, OnLoad, hook, sendcachemsg, clearcache, nilreg, ack_all)
