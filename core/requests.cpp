#include "core/requests.h"

#include "core/EventHandler.h"
#include "core/ModuleState.h"
#include "core/QuestionMoment.h"
#include "core/TemporaryValue.h"
#include "core/arrival.h"
#include "core/codec.h"
#include "core/elsewhere.h"
#include "core/ifItComesLate.h"
#include "core/lookUp.h"
#include "core/str.h"
#include "core/textAndNumbers.h"
#include "host/GameSceneManager.h"
#include "host/Networker.h"
#include "host/Texts.h"

namespace layer::message {
namespace {

// Each map that the player enters has a number.
struct Map {
  inline static int64_t latest = 0;
  int64_t number = ++latest;
};
MapState<Map> map;

// Where the player was: on which map, and by what the screens tell.
struct Place {
  int64_t map = message::map->number;
  int64_t asked = 0, settled = 0;  // once what the press has opened and closed is there and gone
  int framesToSettle = 2;
  bool isOnMap() const { return map == message::map->number; }
  bool holds(int64_t now) const { return framesToSettle || now == settled || now == asked; }
};

// ---- the life of a request ----

enum Stage {
  waits,       // for its answer
  awaitsNews,  // the answer was good, but what it has changed isn't told yet
  doubted,     // the server has refused something, perhaps this
  rests,       // the same press counts no second time: the new count often comes right behind a good answer
  over,        // an answer that comes late still finds what was asked
  forgotten
};
constexpr double secondsIn[] = {10,   10, 2,
                                0.05, 60, 0};  // of play: a clock that is set right changes nothing

enum Event { isAnswered, newsHasCome, somethingIsRefused, connectionIsLost, timeIsUp };

struct Request {
  int64_t number;
  PackedRecord record;
  Awaited awaited;
  Stage stage = waits;
  double left = secondsIn[waits];
  int64_t press = 0;     // the last one that asked for it
  bool isHeld = false;   // until the game server is ready
  bool isAhead = false;  // it went out over a new connection that hasn't told yet what was missed
  bool hasNews = false;  // which came ahead of the answer
  int64_t counted = awaited.count ? awaited.count() : 0;
  std::optional<Place> place = {};  // nothing: the server's news has asked
  Callback<> late = {};             // runs if a good answer comes though it was given up

  Stage stageAfter(Event event) const {
    switch (event) {
      case isAnswered:  // well; a refusal ends it at once
        if (awaited.news) return hasNews || stage == over ? forgotten : awaitsNews;
        return awaited.costs ? rests : forgotten;
      case newsHasCome: return stage == awaitsNews ? forgotten : stage;
      case somethingIsRefused: return stage != waits ? stage : awaited.costs ? doubted : over;
      case connectionIsLost:
        return isUnderWay() && awaited.costs && wentOut() ? over : stage;  // else it is asked again
      case timeIsUp: return isUnderWay() || isHeld ? over : forgotten;     // what is held still goes out
    }
    return stage;
  }
  void enterStage(Stage next) {
    stage = next;
    left = secondsIn[next];
  }

  bool isUnderWay() const { return stage < rests; }
  bool mayBeAnswered() const { return !isHeld && stage != awaitsNews && stage != rests; }
  bool wentOut() const { return !isHeld && !isAhead; }  // over the connection that was lost
  bool asks(const PackedRecord& other) const {
    return record.type == other.type && record.bytes == other.bytes;
  }
};

// The request that the record being handled answers.
struct Answered {
  PackedRecord record;
  int64_t number = 0;
  Awaited awaited = {};
  std::optional<Place> place = {};
  bool isElsewhere = false;
  bool isRefused = false;
  bool isHandled = false;
  const void* reply = nullptr;  // while what follows runs
  Callback<> late = {};
};

struct Held {
  PackedRecord record;
  int64_t request = 0;  // its number, if it awaits an answer
};

struct TurnedAway {
  int64_t press = 0;
  uint16_t reply = 0;
};

constexpr int64_t notAsked = INT64_MAX;
using Purchase = std::pair<const RecordType*, std::string>;  // its kind, and for whom or what it is

struct State {
  std::vector<Held> held;         // until the game server is ready
  std::vector<Request> requests;  // in their order
  int64_t number = 0;             // of the last one
  int64_t presses = 0;            // so often something was asked for, or turned away
  TurnedAway turnedAway;          // the last one
  Answered answered;
  int64_t place = 0;  // of the player among the screens
  bool isUnasked = false;

  int64_t records = 0;                    // so many have come
  std::map<Purchase, int64_t> purchases;  // the record with which the last one has come
  int64_t asked = notAsked;  // the record after which the question was asked that is being agreed to

  bool isPanelShown = false;
  std::set<uint16_t> holdUp;   // replies for which the wait panel shows
  std::set<uint16_t> pending;  // replies that senders wait for by themselves
};
ModuleState<State> state;
AccountState<std::map<int64_t, std::vector<After>>> wishes;  // what follows requests, by their numbers

void eraseRequest(int64_t number) {
  std::erase_if(state->requests, [=](const Request& request) { return request.number == number; });
}
void eraseForgotten() {
  std::erase_if(state->requests, [](const Request& request) { return request.stage == forgotten; });
}
Request* latestOf(const auto& picks) {
  const auto found = std::find_if(state->requests.rbegin(), state->requests.rend(), picks);
  return found == state->requests.rend() ? nullptr : &*found;
}
Request* latestUnderWay(const auto& picks) {
  return latestOf([&](const Request& request) { return request.isUnderWay() && picks(request); });
}

// ---- the player waits ----

void floatPhrase(std::string_view key) {
  callFeature("CommonNotice.UpFloatText", {ScriptCallHost::phrase(key)});
}

void showPanel(uint16_t reply) {
  state->holdUp.insert(reply);
  state->isPanelShown = true;
  Networker::ShowWaitMsgPanel();
}
void closePanel() {
  state->isPanelShown = false;
  Networker::CloseWaitMsgPanel();
}

// ---- what follows a request ----

// Whoever asks on for a player who has gone opens nothing either. Nothing: the server's news has asked.
std::optional<Place> placeOfAsking() {
  const Answered& before = state->answered;
  const bool isHere = !before.isHandled || (before.place && !before.isElsewhere);
  return isHere ? Place{.asked = state->place, .settled = state->place} : before.place;
}

bool isWish(const After& after) { return after.then || after.otherwise; }
void addWish(int64_t number, After after) {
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
    const TemporaryValue now(state->answered, there);
    otherwise();
  };
  (*wishes)[number].push_back({then, otherwise});
}
std::vector<After> takeWishes(int64_t number) {
  auto found = wishes->extract(number);
  return found ? std::move(found.mapped()) : std::vector<After>();
}
void wishInstead(int64_t number, After after) {  // the same was pressed again
  if (!isWish(after)) return;
  takeWishes(number);
  addWish(number, std::move(after));
}
void run(const std::vector<After>& wishes, Callback<> After::* which) {
  for (const After& wish : wishes) (wish.*which)();
}

// ---- what happens to requests ----

// Something other than an answer. Who has waited for one is told once all are settled.
void applyEvent(Event event, const auto& picks) {
  std::vector<std::vector<After>> given;
  bool holdsLess = false;
  for (Request& request : state->requests) {
    const Stage next = picks(request) ? request.stageAfter(event) : request.stage;
    if (next == request.stage) continue;
    holdsLess |= request.isUnderWay() && request.awaited.costs;
    if (request.stage == waits) given.push_back(takeWishes(request.number));
    request.enterStage(next);
  }
  eraseForgotten();
  if (holdsLess) eventHub::emit(givenUp);
  for (const auto& wishes : given) run(wishes, &After::otherwise);
}
void applyEvent(Event event) {
  applyEvent(event, [](const Request&) { return true; });
}

bool isReadyFor(const PackedRecord& record) {
  // What goes to the login server goes at once, and so does the login to the game server, which takes no request
  // ahead of it; everything else waits for the game server.
  static constexpr std::string_view ahead[] = {
      "U2LS_Login",
      "U2LS_Request_GameServerList",
      "U2LS_Request_SelGameServer",
      "U2LS_LoginQueue",
      "U2LS_LoginHistory",
      "U2LS_NewServerTime",
      "U2LS_Logout",
      "U2GS_RequestLogin"};
  return Networker::m_gameSeverMsgInited() || contains(ahead, record.type->name());
}

void sendOrHold(Request& request) {
  request.left = secondsIn[waits];
  request.isHeld = !isReadyFor(request.record);
  request.isAhead = !request.isHeld && Networker::NetIsConnection();
  if (request.isHeld) state->held.push_back({request.record, request.number});
  else message::sendToHost(request.record);
}

// What was on its way got lost with the connection. What costs nothing is asked again, once: one answer is enough for
// all that ask the same.
void askAgain() {
  holdNobodyUp();
  const int64_t last = state->number;  // what follows a loss asks over the new connection
  applyEvent(connectionIsLost);
  for (size_t i = 0; i < state->requests.size() && state->requests[i].number <= last; ++i) {
    Request& request = state->requests[i];
    if (request.stage != waits || !request.wentOut()) continue;
    const Request* same = lookUpIf(state->requests, [&](const Request& other) {
      return other.stage == waits && !other.wentOut() && other.asks(request.record);
    });
    if (!same) {
      sendOrHold(request);
      request.isAhead = true;
      continue;
    }
    for (After& wish : takeWishes(request.number)) (*wishes)[same->number].push_back(std::move(wish));
    request.enterStage(forgotten);
  }
  eraseForgotten();
}
const EventHandler madeAnew{reconnected, askAgain};

// ---- asking ----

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
void noteAsking(Request& request, bool quietly) {
  request.press = ++state->presses;
  request.place = placeOfAsking();
  if (quietly || state->isUnasked || state->answered.isElsewhere || !isReadyFor(request.record)) return;
  request.awaited.quietly = false;
  showPanel(request.awaited.reply);
}

void sendRecord(PackedRecord record, const Awaited& awaited, After after) {
  // What was given up is asked anew: the next answer belongs to this one.
  std::erase_if(state->requests, [&](const Request& request) {
    return request.stage == over && request.record.type == record.type &&
           (!request.isHeld || request.asks(record));
  });
  state->requests.push_back({++state->number, std::move(record), awaited});
  addWish(state->number, std::move(after));
  Request& request = state->requests.back();
  noteAsking(request, awaited.quietly);
  sendOrHold(request);
}

// What is held goes out once, however often it was asked, and after what was asked in between.
void moveToTheEnd(int64_t number) {
  auto toTheEnd = [=](auto& list, auto numberOf) {
    const auto one = std::ranges::find(list, number, numberOf);
    if (one != list.end()) std::rotate(one, one + 1, list.end());  // else it is on its way out
  };
  toTheEnd(state->requests, &Request::number);
  toTheEnd(state->held, &Held::request);
}

void ask(PackedRecord record, const Awaited& awaited, After after) {
  if (!awaited.reply) {
    if (isReadyFor(record)) message::sendToHost(record);
    else state->held.push_back({std::move(record)});
    return;
  }
  if (!awaited.each && (isWish(after) || !isReadyFor(record)))
    if (auto same = latestUnderWay([&](const Request& request) { return request.asks(record); });
        same && same->stage == waits && (isWish(after) || same->isHeld)) {
      const int64_t number = same->number;
      noteAsking(*same, awaited.quietly);
      if (same->isHeld) moveToTheEnd(number);
      return wishInstead(number, std::move(after));
    }
  sendRecord(std::move(record), awaited, std::move(after));
}

// ---- spending ----

// What has to be over first: of a kind one goes out at a time. Of those that are meant one by one, only the one that the
// server may have refused holds back its like.
// All that leads to another map is of one kind until it is answered: whoever pays for two gets one.
const Request* requestInTheWay(const PackedRecord& record, const Awaited& awaited) {
  static const RecordType* const wayIn = findRecord("GS2U_RequestEnterMapResult");
  const bool leadsAway = wayIn && awaited.reply == wayIn->id;
  return latestUnderWay([&](const Request& request) {
    if (!request.awaited.costs) return false;
    if (request.record.type != record.type)
      return leadsAway && request.awaited.reply == awaited.reply && request.stage == waits;
    const bool isDoubted = request.stage == doubted;
    return (isDoubted && request.asks(record)) || !(awaited.each || (request.awaited.each && isDoubted));
  });
}
// The same has just been answered well.
bool hasToRest(const PackedRecord& record) {
  const Request* last = latestOf([&](const Request& request) { return request.record.type == record.type; });
  return last && last->stage == rests && last->asks(record);
}

int64_t wholeOf(const Field& field, const void* record) {
  return *reinterpret_cast<const int64_t*>(static_cast<const char*>(record) + field.offset);
}
// By its name. All others tell for whom or what a purchase is. Whoever writes a schema reads of them
// in tools/schemagen/main.cpp.
bool tellsHowMuch(std::string_view field) {
  static constexpr std::string_view ends[] = {"num",       "Num",    "count",     "Count", "amount",
                                              "buyNumber", "times",  "Times",     "price", "gold",
                                              "levels",    "add_lv", "add_level", "Time"};
  return std::ranges::any_of(ends, [=](std::string_view end) { return field.ends_with(end); });
}
std::string subjectOf(const Shape& shape, const void* record) {
  std::string subject;
  for (const Field& field : shape.fields)
    if (field.kind < FieldKind::f32 && !tellsHowMuch(field.name)) subject += str(wholeOf(field, record), " ");
  return subject;
}
// One, or each of the goods that it lists.
std::vector<Purchase> purchasesOf(const PackedRecord& record) {
  const auto fields = record.type->make();
  decode(record.bytes, record.type->shape, fields.get());
  const std::string subject = subjectOf(record.type->shape, fields.get());
  std::vector<Purchase> all;
  for (const Field& field : record.type->shape.fields) {
    const bool listsGoods =
        field.kind == FieldKind::list && field.item->record && field.name.find("cost") == field.name.npos;
    if (!listsGoods) continue;
    const void* list = static_cast<const char*>(static_cast<const void*>(fields.get())) + field.offset;
    auto item = static_cast<const char*>(field.list->items(list));
    for (int64_t count = field.list->size(list); count; --count, item += field.list->stride)
      all.emplace_back(record.type, subject + subjectOf(*field.item->record, item));
  }
  if (all.empty()) all.emplace_back(record.type, subject);
  return all;
}
// What the player asks for again is another one: a question that was asked before has to know of it.
void notePurchase(const PackedRecord& record, const Awaited& awaited) {
  if (!awaited.costs || awaited.each) return;
  for (const Purchase& purchase : purchasesOf(record)) state->purchases[purchase] = state->records;
}
bool hasComeSinceAsked(const PackedRecord& record) {
  return state->asked != notAsked && std::ranges::any_of(purchasesOf(record), [](const Purchase& purchase) {
           return valueAt(state->purchases, purchase) > state->asked;
         });
}

bool sendPaid(PackedRecord record, const Awaited& awaited, After after) {
  const auto turnAway = [&](std::string_view why = {}) {
    if (!why.empty()) floatPhrase(why);
    state->turnedAway = {++state->presses, awaited.reply};
    after.otherwise();
    return false;
  };
  const bool isPress = !state->answered.isHandled;
  if (!Networker::m_gameSeverMsgInited()) return turnAway("Login_noConnection");
  if (!awaited.each && hasComeSinceAsked(record)) return turnAway("Login_hasCome");
  if (!awaited.reply) return message::sendToHost(record), true;

  auto isOnItsWay = [&](const Request& request) { return request.stage == waits && request.asks(record); };
  if (Request* same = awaited.each ? nullptr : latestUnderWay(isOnItsWay)) {
    same->press = ++state->presses;
    if (same->awaited.each) takeWishes(same->number);  // it went out for them alone
    wishInstead(same->number, std::move(after));
    return false;
  }
  if (const Request* last = requestInTheWay(record, awaited)) {
    const bool isSeen = state->isPanelShown || (last->stage == awaitsNews && last->asks(record));
    return turnAway(isPress && !isSeen ? "Login_notOver" : "");
  }
  if (isPress && !awaited.each && hasToRest(record)) return turnAway();
  sendRecord(std::move(record), awaited, std::move(after));
  return true;
}

// ---- answers ----

// They come in the order of the requests; late ones are taken for requests that have been given up.
Request* findAnswered(uint16_t reply, const void* record) {
  if (state->requests.empty() || tellsMissed()) return nullptr;
  Request* late = nullptr;
  for (Request& request : state->requests) {
    const auto isMine = request.awaited.answers;
    if (request.awaited.reply != reply || !request.mayBeAnswered()) continue;
    if (isMine && !(record && isMine(record))) continue;
    if (request.stage == waits) return &request;
    if (!late) late = &request;
  }
  return late;
}

Answered takeAnswered(Request& request) {
  const auto& place = request.place;
  const bool isHeldUp = !request.awaited.quietly && state->holdUp.contains(request.awaited.reply);
  const bool isElsewhere = place && (!place->isOnMap() || (!isHeldUp && !place->holds(state->place)));
  const Answered answered{
      .record = request.record,
      .number = request.number,
      .awaited = request.awaited,
      .place = place,
      .isElsewhere = isElsewhere,
      .late = request.late};
  request.enterStage(request.stageAfter(isAnswered));
  eraseForgotten();
  return answered;
}

// Whether news has told what the requests that await it have changed.
bool takeNews(uint16_t id, const auto& isTold) {
  bool any = false;
  for (size_t i = 0; i < state->requests.size(); ++i) {  // who counts may ask on
    Request& request = state->requests[i];
    if (request.awaited.news != id || !isTold(request)) continue;
    if (request.stage == awaitsNews) notePurchase(request.record, request.awaited);
    request.hasNews = any = true;
    const Stage next = request.stageAfter(newsHasCome);
    if (next != request.stage) request.enterStage(next);  // else it waits no longer than before
  }
  eraseForgotten();
  return any;
}

}  // namespace

namespace requests {

// Nearly every answer tells it by a code of its own, or by its result.
bool saysNo(const Shape& shape, const void* record) {
  auto code = std::ranges::find_if(
      shape.fields, [](std::string_view name) { return name.starts_with("m_err"); }, &Field::name);
  const Field* told = code != shape.fields.end() ? &*code : shape.find("m_result");
  return told && told->kind < FieldKind::f32 && wholeOf(*told, record);
}

void noteArrival(uint16_t id) {
  static const RecordType* const refusal =
      findRecord("GS2U_GenErrorNotify");  // of something, nobody knows what
  ++state->records;
  if (refusal && id == refusal->id) {
    holdNobodyUp();
    applyEvent(somethingIsRefused);
  }
  // Whoever hears the news finds the request over. What a number has to tell is known only once they have heard it.
  takeNews(id, [](const Request& request) { return !request.awaited.count; });
}
void noteHeard(uint16_t id) {
  auto isTold = [](const Request& request) {
    return request.awaited.count && request.awaited.count() != request.counted;
  };
  if (takeNews(id, isTold)) eventHub::emit(givenUp);
  state->pending.erase(id);
}

bool awaits(uint16_t id) {
  return std::ranges::any_of(
      state->requests, [=](const Request& request) { return request.awaited.reply == id; });
}
void stopHoldingUp(uint16_t id) {
  if (state->holdUp.erase(id)) closePanel();
}

void handleRecord(const RecordType& type, const void* record, bool isWhole, const Callback<>& handle) {
  const bool isNews = awaits(type.id);  // of others, unless it answers
  Request* const request = findAnswered(type.id, record);
  Answered answered = request ? message::takeAnswered(*request) : Answered();
  answered.isHandled = true;
  if (request || !isNews) stopHoldingUp(type.id);

  const TemporaryValue now(state->answered, std::move(answered));  // another one may arrive in the middle
  if (!isWhole || (state->answered.number && saysNo(type.shape, record))) refuse();
  handle();

  const int64_t number = state->answered.number;
  const bool isRefused = state->answered.isRefused;
  if (number && isRefused) eventHub::emit(givenUp);
  if (number && !isRefused) notePurchase(state->answered.record, state->answered.awaited);
  state->answered.reply = record;
  run(takeWishes(number), isRefused ? &After::otherwise : &After::then);
  if (!isRefused) state->answered.late();
}

}  // namespace requests

// ---- what features ask ----

bool sendUntyped(PackedRecord record, Awaited here, After after) {
  if (!record.type) return false;
  const Awaited awaited = awaitedBy(*record.type, here);
  if (awaited.costs) return sendPaid(std::move(record), awaited, std::move(after));
  ask(std::move(record), awaited, std::move(after));
  return true;
}
bool sendUntyped(const RecordType& type, const void* record, Awaited here, After after) {
  return sendUntyped(PackedRecord{&type, encode(type.shape, record)}, here, std::move(after));
}

bool asked(const RecordType& type, void* record) {
  const PackedRecord& answered = state->answered.record;
  return answered.type == &type && decode(answered.bytes, type.shape, record);
}
const void* answer(uint16_t reply) {
  const Answered& answered = state->answered;
  return answered.awaited.reply == reply ? answered.reply : nullptr;
}
void refuse() {
  if (!state->answered.isRefused) eraseRequest(state->answered.number);
  state->answered.isRefused = true;
}
Callback<> repeatedRequest() {
  const Answered& answered = state->answered;
  if (!answered.record.type) return {};
  Awaited awaited = answered.awaited;
  awaited.quietly = true;
  return [record = answered.record, awaited] { sendUntyped(record, awaited); };
}

bool isUnderWay(const RecordType& type, const void* record) {
  if (state->requests.empty()) return false;
  const PackedRecord packed{&type, encode(type.shape, record)};
  return latestUnderWay([&](const Request& request) { return request.asks(packed); });
}
bool underWay(const RecordType& type, void* record) {
  const Request* request =
      latestUnderWay([&](const Request& request) { return request.record.type == &type; });
  return request && decode(request->record.bytes, type.shape, record);
}
bool isAsking() {
  return latestUnderWay([](const Request& request) { return request.stage == waits; });
}

static bool followSince(int64_t press, uint16_t reply, After after) {
  const Request* latest = latestUnderWay([=](const Request& request) {
    return request.stage == waits && request.press > press && (!reply || request.awaited.reply == reply);
  });
  if (!latest) return false;
  for (const Request& request : state->requests)  // the same question pressed again
    if (request.number != latest->number && request.asks(latest->record)) takeWishes(request.number);
  addWish(latest->number, std::move(after));
  return true;
}
bool follow(uint16_t reply, After after) { return followSince(0, reply, std::move(after)); }
bool followPress(const Callback<>& press, After after, uint16_t reply) {
  const int64_t before = state->presses;
  press();
  if (followSince(before, reply, after)) return true;
  const TurnedAway& last = state->turnedAway;
  if (last.press <= before || (reply && last.reply != reply)) return false;
  after.otherwise();
  return true;
}

void ifItComesLate(const RecordType& type, const void* record, Callback<> then) {
  const PackedRecord packed{&type, encode(type.shape, record)};
  Request* givenUp = latestOf([&](const Request& request) {
    return (request.stage == doubted || request.stage == over) && request.asks(packed);
  });
  if (givenUp) givenUp->late = std::move(then);
}

void takeLostAsAnswered(uint16_t reply) {
  auto isAnswered = [=](const Request& request) {
    return request.awaited.reply == reply && request.stage == waits && request.wentOut();
  };
  // Several may have asked to go somewhere; whoever is there now isn't sent on.
  while (Request* request = lookUpIf(state->requests, isAnswered)) {
    takeWishes(state->answered.number);
    state->answered = takeAnswered(*request);
    state->answered.isHandled = true;
  }
}

// ---- where the player is ----

bool isElsewhere() { return state->answered.isElsewhere; }
void setPlace(int64_t place) { state->place = place; }
Anywhere::Anywhere() : before_(std::exchange(state->answered.isElsewhere, false)) {}
Anywhere::~Anywhere() { state->answered.isElsewhere = before_; }
Unasked::Unasked() : before_(std::exchange(state->isUnasked, true)) {}
Unasked::~Unasked() { state->isUnasked = before_; }

// ---- questions ----

QuestionMoment::QuestionMoment()
    : record_(state->answered.isHandled && !state->answered.number ? notAsked : state->records) {}
QuestionMoment QuestionMoment::ofAnswer() {
  QuestionMoment moment;
  moment.record_ = std::min(moment.record_, state->asked);
  return moment;
}
Agreeing::Agreeing(QuestionMoment asked) : before_(std::exchange(state->asked, asked.record_)) {}
Agreeing::~Agreeing() { state->asked = before_; }

// ---- time, and what the host tells ----

void sendcachemsg() {
  if (!Networker::m_gameSeverMsgInited()) return;
  for (Request& request : state->requests) request.isAhead = false;  // that connection was lost as well
  for (const Held& held : std::exchange(state->held, {})) {
    auto request = lookUp(state->requests, held.request, &Request::number);
    if (held.request && !request) continue;  // it was asked anew
    if (request) {
      request->isHeld = false;
      request->isAhead = Networker::NetIsConnection();
      request->enterStage(waits);
    }
    guarded([&] { message::sendToHost(held.record); });
  }
}

void holdNobodyUp() {
  if (state->holdUp.empty()) return;
  state->holdUp.clear();
  closePanel();
}

void clearcache() {
  holdNobodyUp();
  state->held.clear();
  state->requests.clear();
  wishes->clear();
}

void update(double frameTime) {
  const bool mapLoads = GameSceneManager::IsLoading();
  if (!mapLoads) handleKeptArrivals();
  // A phone that has slept wakes with one long frame, and what was answered meanwhile comes with the next.
  constexpr double longest = 1;
  const double passed = mapLoads ? 0 : std::min(frameTime, longest);
  for (Request& request : state->requests) {
    request.left -= passed;
    if (request.isAhead) request.isAhead = Networker::NetIsConnection();
    if (mapLoads || !request.place || !request.place->framesToSettle) continue;
    --request.place->framesToSettle;
    request.place->settled = state->place;
  }
  auto isOld = [](const Request& request) { return request.left <= 0; };
  if (std::ranges::none_of(state->requests, isOld)) return;
  bool isSilent = false;
  for (const Request& request : state->requests) {
    const uint16_t reply = request.awaited.reply;
    if (!isOld(request) || request.stage != waits || !state->holdUp.contains(reply)) continue;
    isSilent |= state->isPanelShown;  // else it has said something since
    requests::stopHoldingUp(reply);
  }
  if (isSilent) floatPhrase("Login_silent");
  applyEvent(timeIsUp, isOld);
}

// Marks of replies that a sender waits for by themselves.
void awaitReply(uint16_t id) { state->pending.insert(id); }
bool awaitsReply(uint16_t id) {  // marked, or named by a request that is on its way
  return state->pending.contains(id) || latestUnderWay([=](const Request& request) {
           return request.awaited.reply == id && request.stage == waits;
         });
}
void stopAwaiting(uint16_t id) {
  state->pending.erase(id);
  requests::stopHoldingUp(id);
  if (const Request* request = findAnswered(id, nullptr)) eraseRequest(request->number);
}
void forgetAwaited() { state->pending.clear(); }

}  // namespace layer::message
