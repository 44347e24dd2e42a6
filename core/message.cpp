#include "core/message.h"

#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/Trail.h"
#include "core/codec.h"
#include "core/print.h"
#include "host/Networker.h"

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
  bool hostSchemas = false;
};
ModuleState<State> state;

Receivers* find(uint16_t id) {
  auto found = state->receivers.find(id);
  return found == state->receivers.end() ? nullptr : &found->second;
}

// What goes to the login server goes at once; everything else waits for the game server.
bool goesAtOnce(std::string_view name) {
  static constexpr std::string_view toLoginServer[] = {
      "U2LS_Login",      "U2LS_Request_GameServerList", "U2LS_Request_SelGameServer",
      "U2LS_LoginQueue", "U2LS_LoginHistory",           "U2LS_NewServerTime",
      "U2LS_Logout"};
  return std::ranges::find(toLoginServer, name) != std::end(toLoginServer);
}

void hand(const message::Packed& record) {
  if (!state->hostSchemas) return Networker::Send(record.type->id, record.bytes);
  Value fields;
  auto fill = [&](const Shape& shape, void* r) { return decode(record.bytes, shape, r); };
  auto use = [&](const void* r) { fields = toValue(record.type->shape, r); };
  record.type->with(RecordType::Fill::of(fill), RecordType::Use::of(use));
  Networker::SendFields(record.type->name(), fields);
}

bool fillFromHost(const Shape& shape, void* record) {
  return state->hostSchemas ? fromValue(Networker::ArrivedFields(), shape, record)
                            : decode(Networker::Arrived(), shape, record);
}

}  // namespace

RecordType::RecordType(uint16_t id, const Shape& shape, decltype(with) with)
    : id(id), shape(shape), with(with), next(newest()) {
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
  Packed record{type, {}};
  auto fill = [&](const Shape& shape, void* r) { return fields.empty() || fromValue(fields, shape, r); };
  auto use = [&](const void* r) { record.bytes = encode(type->shape, r); };
  if (!type->with(RecordType::Fill::of(fill), RecordType::Use::of(use))) {
    print_e("fields that " + std::string(name) + " doesn't have", "message");
    return {};
  }
  return record;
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
  Receivers* receivers = find(id);
  if (!receivers || receivers->handlers.empty()) return false;
  const RecordType& type = *receivers->type;
  Trail trail("message", type.name());
  if (!type.with(&fillFromHost, RecordType::Use::to<&HandlerList<const void*>::run>(receivers->handlers))) {
    print_e("a record that is no " + std::string(type.name()) + " was refused");
    return false;
  }
  if (!state->pending.empty()) state->pending.erase(id);
  return true;
}

void sendcachemsg() {
  if (!Networker::m_gameSeverMsgInited()) return;
  for (const Packed& record : std::exchange(state->held, {})) guarded([&] { hand(record); });
}

void clearcache() { state->held.clear(); }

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
