#include "core/message.h"

#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/Trail.h"
#include "core/codec.h"
#include "core/print.h"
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

struct State {
  std::unordered_map<uint16_t, Receivers> receivers;
  std::vector<message::Packed> held;  // until the game server is ready
  std::set<uint16_t> awaited;         // replies for which the wait panel shows
  std::set<uint16_t> pending;         // replies that senders wait for by themselves
  std::map<uint16_t, double> spent;   // replies to what costs money, and when it was sent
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
  return state->hostSchemas ? fromValue(Networker::ArrivedFields(), shape, record)
                            : decode(Networker::Arrived(), shape, record);
}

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

void _SendMessage(const Packed& record, Awaited reply) {
  if (!record.type) return;
  if (!Networker::m_gameSeverMsgInited() && !goesAtOnce(record.type->name())) {
    state->held.push_back(record);
    return;
  }
  if (reply.id) {
    state->awaited.insert(reply.id);
    Networker::ShowWaitMsgPanel();
  }
  hand(record);
}

bool sendOnce(const RecordType& type, const void* record, Awaited reply) {
  constexpr double longest = 10;  // so long an answer is due: it may have been lost
  if (!Networker::m_gameSeverMsgInited()) {
    callFeature("CommonNotice.UpFloatText", {ScriptCallHost::String("Login_noConnection")});
    return false;
  }
  const Packed packed{&type, encode(type.shape, record)};
  if (reply.id) {
    double now = timer::time();
    auto [sent, first] = state->spent.try_emplace(reply.id, now);
    if (!first && std::abs(now - sent->second) < longest) return false;
    sent->second = now;
  }
  _SendMessage(packed, reply);
  return true;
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
  if (!state->spent.empty()) state->spent.erase(id);
  Receivers* receivers = find(id);
  if (!receivers || receivers->handlers.empty()) return false;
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
  for (const Packed& record : std::exchange(state->held, {})) guarded([&] { hand(record); });
}

void clearcache() {
  state->held.clear();
  state->spent.clear();
}

void syn(uint16_t id) { state->pending.insert(id); }
bool wait(uint16_t id) { return state->pending.contains(id); }
void ack(uint16_t id) { state->pending.erase(id); }
void ack_all() { state->pending.clear(); }

namespace {

void OnLoad() {
  state->hostSchemas = Networker::USE_NETPROTO_GTS();
  Networker::RegisterScriptHooks();
}

}  // namespace

}  // namespace message

MODULE("core/message", message, OnLoad, hook, sendcachemsg, clearcache, nilreg, ack_all)
