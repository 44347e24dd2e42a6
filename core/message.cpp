#include "core/message.h"

#include <deque>

#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/TemporaryValue.h"
#include "core/Trail.h"
#include "core/arrival.h"
#include "core/codec.h"
#include "core/lookUp.h"
#include "core/print.h"
#include "core/requests.h"
#include "core/safeText.h"
#include "core/timer.h"
#include "host/GameSceneManager.h"
#include "host/Networker.h"

namespace layer {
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

struct Arrival {
  const RecordType* type;
  RecordType::Made record{nullptr, nullptr};  // made once a handler needs it, or if it has to wait
  bool isWhole = false;                       // it could be read
  bool tellsMissed = Networker::NetIsConnection();
  double time = timer::time();
};

struct State {
  std::unordered_map<uint16_t, Receivers> receivers;
  const Arrival* handled = nullptr;
  std::set<uint16_t> unheard;  // those without handlers that the log has told of
  bool hostSchemas = false;
};
ModuleState<State> state;
AccountState<std::deque<Arrival>> keptArrivals;  // handled once the map has loaded

Receivers* find(uint16_t id) { return lookUp(state->receivers, id); }

bool fillFromHost(const Shape& shape, void* record) {
  const bool isWhole = state->hostSchemas ? fromValue(Networker::ArrivedFields(), shape, record)
                                          : decode(Networker::Arrived(), shape, record);
  if (isWhole) makeNamesSafe(shape, record);
  return isWhole;
}

}  // namespace

RecordType::RecordType(uint16_t id, const Shape& shape, decltype(make) make, Awaited awaited)
    : id(id), shape(shape), make(make), awaited(awaited), next(newest()) {
  newest() = this;
}

const RecordType* findRecord(std::string_view name) { return valueAt(catalogue().byName, name); }

const RecordType* findRecord(uint16_t id) { return valueAt(catalogue().byId, id); }

std::vector<const RecordType*> recordTypes() {
  std::vector<const RecordType*> types;
  for (const auto& [id, type] : catalogue().byId) types.push_back(type);
  std::ranges::sort(types, {}, &RecordType::id);
  return types;
}

namespace message {

void sendToHost(const PackedRecord& record) {
  if (!state->hostSchemas) return Networker::Send(record.type->id, record.bytes);
  auto fields = record.type->make();
  decode(record.bytes, record.type->shape, fields.get());
  Networker::SendFields(record.type->name(), toValue(record.type->shape, fields.get()));
}

PackedRecord create(std::string_view name, const Value& fields) {
  const RecordType* type = findRecord(name);
  if (!type) {
    printError("no server message " + std::string(name), "message");
    return {};
  }
  auto record = type->make();
  if (!fields.empty() && !fromValue(fields, type->shape, record.get())) {
    printError("fields that " + std::string(name) + " doesn't have", "message");
    return {};
  }
  return {type, encode(type->shape, record.get())};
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

bool hasNoHandler(uint16_t id) {
  Receivers* receivers = find(id);
  return !receivers || receivers->handlers.empty();
}

int64_t handlerCount() {
  int64_t count = 0;
  for (const auto& [id, receivers] : state->receivers) count += receivers.handlers.size();
  return count;
}

namespace {

void readArrival(Arrival& arrival) {
  arrival.record = arrival.type->make();
  arrival.isWhole = fillFromHost(arrival.type->shape, arrival.record.get());
}

bool handleArrival(Arrival& arrival) {
  const RecordType& type = *arrival.type;
  const uint16_t id = type.id;
  const TemporaryValue now(state->handled, &std::as_const(arrival));  // a handler may cause another arrival
  requests::noteArrival(id);
  Receivers* receivers = find(id);
  const bool isHeard = receivers && !receivers->handlers.empty();
  if (!isHeard && state->unheard.insert(id).second) print("nobody hears " + std::string(type.name()));
  if (!isHeard && !requests::awaits(id)) return requests::stopHoldingUp(id), false;
  if (!arrival.record) readArrival(arrival);

  Trail trail("message", type.name());
  if (!arrival.isWhole) printError("a record that is no " + std::string(type.name()) + " was refused");
  const bool isHandled = arrival.isWhole && isHeard;
  requests::handleRecord(type, arrival.record.get(), arrival.isWhole, [&] {
    if (!isHandled) return;
    receivers->handlers.run(arrival.record.get());
    requests::noteHandled(id);
    eventHub::emit(recordHandled);
  });
  return isHandled;
}

// Whether the server lets the player into another map with this record. Over a new connection it says so in
// any case, once it has told again all that may have been lost.
bool endsOldMap(const Arrival& arrival) {
  static const RecordType* const entry = findRecord("GS2U_RequestEnterMapResult");
  return arrival.type == entry &&
         (arrival.tellsMissed || !requests::saysNo(entry->shape, arrival.record.get()));
}
// These aren't kept until a map has loaded: the loading screen may wait for the first, and after the second
// no other map comes.
bool isHeardAtOnce(const Arrival& arrival) {
  static constexpr std::string_view atOnce[] = {"GS2U_EnterMapResult", "GS2U_KickMe"};
  return contains(atOnce, arrival.type->name());
}

}  // namespace

void handleKeptArrivals() {
  while (!keptArrivals->empty()) {
    Arrival next = std::move(keptArrivals->front());
    keptArrivals->pop_front();
    handleArrival(next);
  }
}

Value hook(uint16_t id) {
  if (!id) return {};
  const RecordType* type = findRecord(id);
  if (!type) return false;
  Arrival arrival{type};
  // Nothing waits for the first map after the login: what the player owns has to be known when it shows.
  const bool isOnTheWay = GameSceneManager::IsLoading() && GameSceneManager::mapId();
  if (isOnTheWay || !keptArrivals->empty())
    // It is read now: others are handled first, and by then the host may hold the next record.
    readArrival(arrival);
  if (!isOnTheWay || endsOldMap(arrival)) handleKeptArrivals();
  else if (!isHeardAtOnce(arrival)) {
    keptArrivals->push_back(std::move(arrival));
    return !hasNoHandler(id);
  }
  return handleArrival(arrival);
}

double secondsSinceArrival() {
  return state->handled ? std::max(timer::time() - state->handled->time, 0.0) : 0;
}
bool tellsMissed() { return state->handled ? state->handled->tellsMissed : Networker::NetIsConnection(); }

namespace {

void onLoad() {
  state->hostSchemas = Networker::USE_NETPROTO_GTS();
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
  // Sorted, so that the order never depends on the linker: by the first record that they hear. Of those who
  // begin with the same record, the one with more handlers comes first: it is mostly that of the record's own
  // feature.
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

MODULE(
    "core/message", message, onLoad, hook, sendcachemsg, clearcache, knownAs("nilreg", hasNoHandler),
    knownAs("ack_all", forgetAwaited))

}  // namespace layer
