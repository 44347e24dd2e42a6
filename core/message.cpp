#include "core/message.h"

#include "core/For.h"
#include "core/Hears.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/Trail.h"
#include "core/codec.h"
#include "core/elsewhere.h"
#include "core/lookUp.h"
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

// Seconds of play that a request lives in each stage: a clock that is set right changes nothing.
namespace lasts {
constexpr double answer = 10;
constexpr double heldBack = 2;     // the refusal may have been meant for something else
constexpr double rest = 0.05;      // the new count or price often comes right behind a good answer
constexpr double remembered = 60;  // an answer that comes late still finds what was asked
}  // namespace lasts

// Each map that the player enters has a number.
struct Map {
  inline static int64_t latest = 0;
  int64_t number = ++latest;
};
MapState<Map> map;

// Where the player was: on which map, and by what the screens tell.
struct Place {
  int64_t map = ::map->number;
  int64_t asked = 0, settled = 0;  // once what the press has opened and closed is there and gone
  int framesToSettle = 2;
  bool isOnMap() const { return map == ::map->number; }
  bool holds(int64_t now) const { return framesToSettle || now == settled || now == asked; }
};

struct Request {
  enum Stage { waits, awaitsNews, heldBack, rests, over };  // it rests: the same press counts no second time

  int64_t number;
  message::Packed record;
  Awaited awaited;
  Stage stage = waits;
  double left = lasts::answer;
  bool isHeld = false;   // until the game server is ready
  bool hasNews = false;  // which came ahead of the answer
  int64_t counted = awaited.count ? awaited.count() : 0;
  std::optional<Place> place = {};  // nothing: the server's news has asked

  bool isUnderWay() const { return stage < rests; }
  bool isAnswered() const { return stage == awaitsNews || stage == rests; }
  bool asks(const message::Packed& other) const {
    return record.type == other.type && record.bytes == other.bytes;
  }
  void pass(Stage next, double seconds) {
    stage = next;
    left = seconds;
  }
  void takeNews() {
    if (stage == awaitsNews) pass(over, 0);
    hasNews = true;
  }
};

// The request that the record being handled answers.
struct Answered {
  message::Packed record;
  int64_t number = 0;
  Awaited awaited = {};
  std::optional<Place> place = {};
  bool isElsewhere = false;
  bool isRefused = false;
  bool isHandled = false;
  const void* reply = nullptr;  // while what follows runs
};

struct Held {
  message::Packed record;
  int64_t request = 0;  // its number, if it awaits an answer
};

struct State {
  std::unordered_map<uint16_t, Receivers> receivers;
  std::vector<Held> held;         // until the game server is ready
  std::vector<Request> requests;  // in their order
  int64_t number = 0;             // of the last one
  Answered answered;
  int64_t place = 0;  // of the player among the screens
  bool isPanelShown = false;
  std::set<uint16_t> awaited;  // replies for which the wait panel shows
  std::set<uint16_t> pending;  // replies that senders wait for by themselves
  std::set<uint16_t> unheard;  // noted in the log
  uint16_t refusal = 0;        // the record that refuses without telling what
  bool hostSchemas = false;
};
ModuleState<State> state;
AccountState<std::map<int64_t, std::vector<After>>> wishes;  // what follows requests, by their numbers

Receivers* find(uint16_t id) { return lookUp(state->receivers, id); }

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

std::vector<After> takeWishes(int64_t number) {
  auto found = wishes->extract(number);
  return found ? std::move(found.mapped()) : std::vector<After>();
}
void run(const std::vector<After>& wishes, Callback<> After::*which) {
  for (const After& wish : wishes) (wish.*which)();
}
bool isReadyFor(const message::Packed& record) {
  return Networker::m_gameSeverMsgInited() || goesAtOnce(record.type->name());
}

void closePanel() {
  state->isPanelShown = false;
  Networker::CloseWaitMsgPanel();
}
void closePanel(uint16_t reply) {
  if (state->awaited.erase(reply)) closePanel();
}

// Ends the waits of all requests that a question picks. What follows them runs once all are settled.
template <class Picks>
void giveUp(Picks picks, Request::Stage (*next)(const Request&)) {
  std::vector<std::vector<After>> given;
  bool any = false;  // that holds others back
  for (Request& request : state->requests) {
    if (!request.isUnderWay() || !picks(request)) continue;
    any |= request.awaited.costs;
    if (request.stage == Request::waits) given.push_back(takeWishes(request.number));
    const Request::Stage stage = next(request);
    request.pass(stage, stage == Request::heldBack ? lasts::heldBack : lasts::remembered);
  }
  if (any) iochandler::emit(message::givenUp);
  for (const auto& wishes : given) run(wishes, &After::otherwise);
}

// The server has refused something, and nobody knows what: nothing waits any longer. What costs something is held
// back a while all the same.
void refusedSomething() {
  message::holdNobodyUp();
  giveUp(
      [](const Request& request) { return request.stage == Request::waits; },
      [](const Request& request) {
        return request.awaited.costs && !request.awaited.each ? Request::heldBack : Request::over;
      });
}

void hand(Request& request) {
  request.left = lasts::answer;
  request.isHeld = !isReadyFor(request.record);
  if (request.isHeld) state->held.push_back({request.record, request.number});
  else hand(request.record);
}

// What was on its way got lost with the connection.
void askAgain() {
  message::holdNobodyUp();
  const int64_t last = state->number;  // what follows a loss asks over the new connection
  giveUp(
      [](const Request& request) { return request.awaited.costs; },
      [](const Request&) { return Request::over; });
  for (size_t i = 0; i < state->requests.size() && state->requests[i].number <= last; ++i) {
    Request& request = state->requests[i];
    if (request.stage != Request::waits || request.isHeld) continue;
    const auto same = std::ranges::find_if(state->requests, [&](const Request& one) {
      return one.stage == Request::waits && one.asks(request.record);
    });
    if (&*same == &request) {
      hand(request);
      continue;
    }
    for (After& wish : takeWishes(request.number))  // one answer is enough for all that ask the same
      (*wishes)[same->number].push_back(std::move(wish));
    request.pass(Request::over, 0);
  }
}
const Hears madeAnew{message::reconnected, askAgain};

// Answers come in the order of the requests; late ones are taken for requests that have been given up.
Request* findAnswered(uint16_t reply, const void* record) {
  if (state->requests.empty() || Networker::NetIsConnection()) return nullptr;  // that tells what was missed
  auto fits = [&](const Request& request) {
    return request.awaited.reply == reply && !request.isHeld && !request.isAnswered() &&
           (!request.awaited.answers || (record && request.awaited.answers(record)));
  };
  Request* late = nullptr;
  for (Request& request : state->requests) {
    if (!fits(request)) continue;
    if (request.stage == Request::waits) return &request;
    if (!late) late = &request;
  }
  return late;
}

void erase(int64_t number) {
  std::erase_if(state->requests, [=](const Request& request) { return request.number == number; });
}

Answered take(Request* request) {
  if (!request) return {};
  const bool isHeldUp = !request->awaited.quietly && state->awaited.contains(request->awaited.reply);
  const auto& place = request->place;
  const bool isElsewhere = place && (!place->isOnMap() || (!isHeldUp && !place->holds(state->place)));
  Answered answered{request->record, request->number, request->awaited, request->place, isElsewhere};
  if (request->awaited.news && !request->hasNews && request->stage == Request::waits)
    request->pass(Request::awaitsNews, lasts::answer);
  else if (request->awaited.costs && !request->awaited.news) request->pass(Request::rests, lasts::rest);
  else erase(request->number);
  return answered;
}

// Whoever hears the news finds the request over. What a number has to tell is known only once they have heard it.
void hearNews(uint16_t id) {
  for (Request& request : state->requests)
    if (request.awaited.news == id && !request.awaited.count) request.takeNews();
}
void countNews(uint16_t id) {
  bool any = false;
  for (size_t i = 0; i < state->requests.size(); ++i) {
    Request& request = state->requests[i];
    if (request.awaited.news != id || !request.awaited.count || request.awaited.count() == request.counted)
      continue;
    request.takeNews();
    any = true;
  }
  if (any) iochandler::emit(message::givenUp);
}

// Nearly every answer tells it by a code of its own, or by its result.
bool saysNo(const Shape& shape, const void* record) {
  auto code = std::ranges::find_if(
      shape.fields, [](std::string_view name) { return name.starts_with("m_err"); }, &Field::name);
  const Field* told = code != shape.fields.end() ? &*code : shape.find("m_result");
  return told && told->kind < Kind::f32 &&
         *reinterpret_cast<const int64_t*>(static_cast<const char*>(record) + told->offset);
}

// While a record is handled; another one may arrive in the middle.
struct Answering {
  Answered before;
  const void* reply;
  Answering(Answered answered, const void* reply)
      : before(std::exchange(state->answered, std::move(answered))), reply(reply) {
    state->answered.isHandled = true;
  }
  Answering(const Answering&) = delete;
  ~Answering() {
    if (state->answered.isRefused && state->answered.number) iochandler::emit(message::givenUp);
    state->answered.reply = reply;
    run(takeWishes(state->answered.number), state->answered.isRefused ? &After::otherwise : &After::then);
    state->answered = std::move(before);
  }
};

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

bool _SendMessage(const RecordType& type, const void* record, Awaited here, After after) {
  return _SendMessage(Packed{&type, encode(type.shape, record)}, here, std::move(after));
}

namespace {

// Whoever asks on for a player who has gone opens nothing either. Nothing: the server's news has asked.
std::optional<Place> placeOfAsking() {
  const Answered& before = state->answered;
  const bool isHere = !before.isHandled || (before.place && !before.isElsewhere);
  return isHere ? Place{.asked = state->place, .settled = state->place} : before.place;
}

bool isWish(const After& after) { return after.then || after.otherwise; }
void wish(int64_t number, After after) {
  if (!isWish(after)) return;
  const Place from = placeOfAsking().value_or(Place());
  auto then = [from, then = after.then] {
    if (from.isOnMap()) then();
  };
  auto otherwise = [from, otherwise = after.otherwise] {
    if (from.isOnMap()) return otherwise();
    Answered there = state->answered;
    there.place = from;
    there.isElsewhere = there.isHandled = true;
    const For now(state->answered, there);
    otherwise();
  };
  (*wishes)[number].push_back({then, otherwise});
}
void wishInstead(int64_t number, After after) {  // the same question was pressed again
  if (!isWish(after)) return;
  takeWishes(number);
  wish(number, std::move(after));
}

// What the schema tells, and what the call tells otherwise.
Awaited awaitedBy(const RecordType& type, Awaited here) {
  const Awaited& told = type.awaited;
  if (!here.reply) here.reply = told.reply;
  if (!here.news) here.news = told.news;
  here.costs = told.costs && !here.free;
  here.quietly |= told.quietly;
  return here;
}

// The player has asked for it just now, from where they are. Whoever has gone isn't held up for what is asked on.
void isAskedHere(Request& request, bool quietly) {
  request.place = placeOfAsking();
  if (quietly || state->answered.isElsewhere || !isReadyFor(request.record)) return;
  request.awaited.quietly = false;
  state->awaited.insert(request.awaited.reply);
  state->isPanelShown = true;
  Networker::ShowWaitMsgPanel();
}

void sendRecord(Packed record, Awaited awaited, After after) {
  // What was given up is asked anew: the next answer belongs to this one.
  std::erase_if(state->requests, [&](const Request& request) {
    return request.stage == Request::over && request.record.type == record.type &&
           (!request.isHeld || request.asks(record));
  });
  state->requests.push_back({++state->number, std::move(record), awaited});
  wish(state->number, std::move(after));
  Request& request = state->requests.back();
  isAskedHere(request, awaited.quietly);
  hand(request);
}

// What is held goes out once, however often it was asked, and after what was asked in between.
void askLast(int64_t number) {
  auto toTheEnd = [=](auto& list, auto numberOf) {
    const auto one = std::ranges::find(list, number, numberOf);
    if (one != list.end()) std::rotate(one, one + 1, list.end());  // else it is on its way out
  };
  toTheEnd(state->requests, &Request::number);
  toTheEnd(state->held, &Held::request);
}

Request* latestOf(const auto& picks) {
  const auto found = std::find_if(state->requests.rbegin(), state->requests.rend(), picks);
  return found == state->requests.rend() ? nullptr : &*found;
}
Request* latestUnderWay(const auto& picks) {
  return latestOf([&](const Request& request) { return request.isUnderWay() && picks(request); });
}

void ask(Packed record, Awaited awaited, After after) {
  if (!awaited.reply) {
    if (isReadyFor(record)) hand(record);
    else state->held.push_back({std::move(record)});
    return;
  }
  if (!awaited.each && (isWish(after) || !isReadyFor(record)))
    if (auto same = latestUnderWay([&](const Request& request) { return request.asks(record); });
        same && same->stage == Request::waits && (isWish(after) || same->isHeld)) {
      const int64_t number = same->number;
      isAskedHere(*same, awaited.quietly);
      if (same->isHeld) askLast(number);
      return wishInstead(number, std::move(after));
    }
  sendRecord(std::move(record), awaited, std::move(after));
}

void tell(std::string_view key) { callFeature("CommonNotice.UpFloatText", {ScriptCallHost::phrase(key)}); }

// One of a kind at a time, and the same one rests.
bool isHeldBack(const Packed& record, After& after) {
  const bool isPress = !state->answered.isHandled;
  auto isOfKind = [&](const Request& request) {
    return request.awaited.costs && request.record.type == record.type;
  };
  if (const Request* before = latestUnderWay(isOfKind)) {
    const bool isSame = before->asks(record);
    if (isSame && before->stage == Request::waits) return wishInstead(before->number, std::move(after)), true;
    const bool isAwaited = isSame && before->stage == Request::awaitsNews;
    if (isPress && !isAwaited && !state->isPanelShown) tell("Login_notOver");
  } else {
    const Request* last = latestOf(isOfKind);
    if (!isPress || !last || last->stage != Request::rests || !last->asks(record)) return false;
  }
  after.otherwise();
  return true;
}

bool spend(Packed record, Awaited awaited, After after) {
  if (!Networker::m_gameSeverMsgInited()) {
    tell("Login_noConnection");
    after.otherwise();
    return false;
  }
  if (!awaited.reply) return hand(record), true;
  if (!awaited.each && isHeldBack(record, after)) return false;
  sendRecord(std::move(record), awaited, std::move(after));
  return true;
}

}  // namespace

bool _SendMessage(Packed record, Awaited here, After after) {
  if (!record.type) return false;
  const Awaited awaited = awaitedBy(*record.type, here);
  if (awaited.costs) return spend(std::move(record), awaited, std::move(after));
  ask(std::move(record), awaited, std::move(after));
  return true;
}

bool asked(const RecordType& type, void* record) {
  const Packed& answered = state->answered.record;
  return answered.type == &type && decode(answered.bytes, type.shape, record);
}

Callback<> again() {
  const Answered& answered = state->answered;
  if (!answered.record.type) return {};
  Awaited awaited = answered.awaited;
  awaited.quietly = true;
  return [record = answered.record, awaited] { _SendMessage(record, awaited); };
}

bool isUnderWay(const RecordType& type, const void* record) {
  if (state->requests.empty()) return false;
  const Packed packed{&type, encode(type.shape, record)};
  return latestUnderWay([&](const Request& request) { return request.asks(packed); });
}
bool underWay(const RecordType& type, void* record) {
  const Request* request =
      latestUnderWay([&](const Request& request) { return request.record.type == &type; });
  return request && decode(request->record.bytes, type.shape, record);
}

bool follow(uint16_t reply, After after) {
  const Request* latest = latestUnderWay([=](const Request& request) {
    return request.stage == Request::waits && (!reply || request.awaited.reply == reply);
  });
  if (!latest) return false;
  for (const Request& request : state->requests)  // the same question pressed again
    if (request.number != latest->number && request.asks(latest->record)) takeWishes(request.number);
  wish(latest->number, std::move(after));
  return true;
}

void refuse() {
  if (!state->answered.isRefused) erase(state->answered.number);
  state->answered.isRefused = true;
}

int64_t latest() { return state->number; }

const void* answer(uint16_t reply) {
  const Answered& answered = state->answered;
  return answered.awaited.reply == reply ? answered.reply : nullptr;
}

bool isElsewhere() { return state->answered.isElsewhere; }
void stands(int64_t place) { state->place = place; }
bool isAsking() {
  return latestUnderWay([](const Request& request) { return request.stage == Request::waits; });
}
Anywhere::Anywhere() : before_(std::exchange(state->answered.isElsewhere, false)) {}
Anywhere::~Anywhere() { state->answered.isElsewhere = before_; }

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
  if (id == state->refusal) refusedSomething();
  hearNews(id);
  Receivers* receivers = find(id);
  const bool isHeard = receivers && !receivers->handlers.empty();
  const bool isAwaited = std::ranges::any_of(
      state->requests, [=](const Request& request) { return request.awaited.reply == id; });
  const RecordType* type = findRecord(id);
  if (!isHeard && type && state->unheard.insert(id).second)
    print("nobody hears " + std::string(type->name()));
  if (!type || (!isHeard && !isAwaited)) return closePanel(id), false;

  Trail trail("message", type->name());
  auto record = type->make();
  const bool isWhole = fillFromHost(type->shape, record.get());
  Request* const request = findAnswered(id, record.get());
  Answered answered = take(request);
  if (request || !isAwaited) closePanel(id);  // else it is news of others
  const Answering answering(std::move(answered), record.get());
  if (!isWhole) {
    refuse();
    print_e("a record that is no " + std::string(type->name()) + " was refused");
    return false;
  }
  if (state->answered.number && saysNo(type->shape, record.get())) refuse();
  if (!isHeard) return false;
  receivers->handlers.run(record.get());
  countNews(id);
  if (!state->pending.empty()) state->pending.erase(id);
  iochandler::emit(heard);
  return true;
}

void sendcachemsg() {
  if (!Networker::m_gameSeverMsgInited()) return;
  for (const Held& held : std::exchange(state->held, {})) {
    auto request = lookUp(state->requests, held.request, &Request::number);
    if (held.request && !request) continue;  // it was asked anew
    if (request) request->isHeld = false, request->pass(Request::waits, lasts::answer);
    guarded([&] { hand(held.record); });
  }
}

void holdNobodyUp() {
  if (state->awaited.empty()) return;
  state->awaited.clear();
  closePanel();
}

void clearcache() {
  holdNobodyUp();
  state->held.clear();
  state->requests.clear();
  wishes->clear();
}

void update(double frameTime) {
  if (state->requests.empty()) return;
  for (Request& request : state->requests) {
    request.left -= frameTime;
    if (!request.place || !request.place->framesToSettle) continue;
    --request.place->framesToSettle;
    request.place->settled = state->place;
  }
  auto isOld = [](const Request& request) {
    return request.left <= 0 && !(request.isHeld && request.stage == Request::over);  // it still goes out
  };
  if (std::ranges::none_of(state->requests, isOld)) return;
  std::erase_if(
      state->requests, [&](const Request& request) { return isOld(request) && !request.isUnderWay(); });
  bool isSilent = false;
  for (const Request& request : state->requests)
    if (isOld(request) && request.stage == Request::waits && state->awaited.contains(request.awaited.reply)) {
      isSilent |= state->isPanelShown;  // else it has said something since
      closePanel(request.awaited.reply);
    }
  if (isSilent) tell("Login_silent");
  giveUp(isOld, [](const Request&) { return Request::over; });
}

void syn(uint16_t id) { state->pending.insert(id); }
bool wait(uint16_t id) {  // marked, or named by a request that is on its way
  return state->pending.contains(id) || latestUnderWay([=](const Request& request) {
           return request.awaited.reply == id && request.stage == Request::waits;
         });
}
void ack(uint16_t id) {
  state->pending.erase(id);
  closePanel(id);
  if (const Request* request = findAnswered(id, nullptr)) erase(request->number);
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
