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

// Numbers the maps that the player enters.
struct Map {
  inline static int64_t latest = 0;
  int64_t number = ++latest;
};
MapState<Map> map;

// Where the player was when they sent a request: the map and the screen.
struct Place {
  int64_t map = message::map->number;
  // `asked` is the screen at the press, `settled` the one some frames later, when all that the press opens or
  // closes has done so. Both belong to the place.
  int64_t asked = 0, settled = 0;
  int framesToSettle = 2;
  bool isOnMap() const { return map == message::map->number; }
  bool holds(int64_t now) const { return framesToSettle || now == settled || now == asked; }
};

// ---- the life of a request ----

enum Stage {
  waits,       // for its answer
  awaitsNews,  // its answer was good, but the news that follows hasn't come yet
  doubted,     // the server has refused something, perhaps this
  // Its answer was good. For a moment the same press counts for nothing, as the new count often comes right
  // behind it.
  rests,
  over,  // given up; a late answer still finds it
  forgotten
};
// How long each stage lasts at most, in seconds of play: none pass while a map loads, or when the clock is
// set. If the rest were 0.25 s, only 4 of 10 quick taps would count.
constexpr double secondsIn[] = {10, 10, 2, 0.05, 60, 0};

enum Event { isAnswered, newsHasCome, somethingIsRefused, connectionIsLost, timeIsUp };

struct Request {
  int64_t number;
  PackedRecord record;
  Awaited awaited;
  Stage stage = waits;
  double left = secondsIn[waits];
  int64_t press = 0;     // the number of the latest press that asked for it
  bool isHeld = false;   // it isn't sent until the game server is ready
  bool isAhead = false;  // sent over a new connection that is still telling what was missed
  bool hasNews = false;  // its news came ahead of its answer
  int64_t counted = awaited.count ? awaited.count() : 0;  // what the news has to change
  std::optional<Place> place = {};                        // empty: a handler of news has sent it
  Callback<> late = {};  // runs if a good answer comes though it was given up

  Stage stageAfter(Event event) const {
    switch (event) {
      case isAnswered:  // with a good answer; a refusal ends it at once
        if (awaited.news) return hasNews || stage == over ? forgotten : awaitsNews;
        return awaited.costs ? rests : forgotten;
      case newsHasCome: return stage == awaitsNews ? forgotten : stage;
      case somethingIsRefused: return stage != waits ? stage : awaited.costs ? doubted : over;
      case connectionIsLost:
        return isUnderWay() && awaited.costs && wentOut() ? over : stage;  // all others are sent again
      case timeIsUp: return isUnderWay() || isHeld ? over : forgotten;     // what is held is still sent
    }
    return stage;
  }
  void enterStage(Stage next) {
    stage = next;
    left = secondsIn[next];
  }

  bool isUnderWay() const { return stage < rests; }
  bool mayBeAnswered() const { return !isHeld && stage != awaitsNews && stage != rests; }
  // Asked once there is a new connection: whether it was sent over the lost one.
  bool wentOut() const { return !isHeld && !isAhead; }
  bool asks(const PackedRecord& other) const {
    return record.type == other.type && record.bytes == other.bytes;
  }
};

// The record that is being handled, and the request that it answers.
struct Answered {
  PackedRecord record;  // the request; empty for news
  int64_t number = 0;   // the request's; 0 for news
  Awaited awaited = {};
  std::optional<Place> place = {};
  bool isElsewhere = false;
  bool isRefused = false;
  bool isBeingHandled = false;  // a record is being handled
  const void* reply = nullptr;  // the record, while `then` or `otherwise` runs
  Callback<> late = {};
};

struct Held {  // a record that waits for the game server
  PackedRecord record;
  int64_t request = 0;  // the number of its request; 0: it awaits no answer
};

struct TurnedAway {  // a request that was held back
  int64_t press = 0;
  uint16_t reply = 0;
};

constexpr int64_t notAsked = INT64_MAX;
using Purchase = std::pair<const RecordType*, std::string>;  // the request's type, and for whom or what it is

struct State {
  std::vector<Held> held;         // they wait for the game server
  std::vector<Request> requests;  // in the order in which they were sent
  int64_t number = 0;             // of the latest one
  int64_t presses = 0;            // how many requests were sent or turned away
  TurnedAway turnedAway;          // the latest one
  Answered answered;
  int64_t place = 0;       // the screen on which the player is now
  bool isUnasked = false;  // an `Unasked` lives

  int64_t records = 0;                    // how many have arrived
  std::map<Purchase, int64_t> purchases;  // `records` when the latest of each was answered
  // While the player says yes to a question: `records` when it was asked.
  int64_t asked = notAsked;

  bool isPanelShown = false;
  std::set<uint16_t> holdUp;   // the replies for which the wait panel shows
  std::set<uint16_t> pending;  // the replies that awaitReply has marked
};
ModuleState<State> state;
AccountState<std::map<int64_t, std::vector<After>>> followUps;  // by the request's number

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

// The place of a request that is being sent. When a handler sends it after the player has gone elsewhere, it
// is that of the request before, so that its answer opens nothing either. Empty: a handler of news sends it.
std::optional<Place> placeOfAsking() {
  const Answered& before = state->answered;
  const bool isHere = !before.isBeingHandled || (before.place && !before.isElsewhere);
  return isHere ? Place{.asked = state->place, .settled = state->place} : before.place;
}

bool hasFollowUp(const After& after) { return after.then || after.otherwise; }
void addFollowUp(int64_t number, After after) {
  if (!hasFollowUp(after)) return;
  const Place from = placeOfAsking().value_or(Place());
  auto then = [from, then = after.then] {
    if (from.isOnMap()) then();
  };
  auto otherwise = [from, otherwise = after.otherwise] {
    if (from.isOnMap()) return otherwise();
    Answered there = state->answered;
    there.place = from;
    there.isElsewhere = there.isBeingHandled = true;
    const TemporaryValue now(state->answered, there);
    otherwise();
  };
  (*followUps)[number].push_back({then, otherwise});
}
std::vector<After> takeFollowUps(int64_t number) {
  auto found = followUps->extract(number);
  return found ? std::move(found.mapped()) : std::vector<After>();
}
void replaceFollowUps(int64_t number, After after) {  // the same request was pressed again
  if (!hasFollowUp(after)) return;
  takeFollowUps(number);
  addFollowUp(number, std::move(after));
}
void run(const std::vector<After>& followUps, Callback<> After::* which) {
  for (const After& followUp : followUps) (followUp.*which)();
}

// ---- what happens to requests ----

// Applies an event to the chosen requests; an answer goes through takeAnswered instead. `otherwise` runs only
// once all requests have their new stage.
void applyEvent(Event event, const auto& picks) {
  std::vector<std::vector<After>> given;
  bool holdsLess = false;
  for (Request& request : state->requests) {
    const Stage next = picks(request) ? request.stageAfter(event) : request.stage;
    if (next == request.stage) continue;
    holdsLess |= request.isUnderWay() && request.awaited.costs;
    if (request.stage == waits) given.push_back(takeFollowUps(request.number));
    request.enterStage(next);
  }
  eraseForgotten();
  if (holdsLess) eventHub::emit(givenUp);
  for (const auto& followUps : given) run(followUps, &After::otherwise);
}
void applyEvent(Event event) {
  applyEvent(event, [](const Request&) { return true; });
}

bool isReadyFor(const PackedRecord& record) {
  // What goes to the login server goes at once, and so does the login to the game server, which takes no
  // request ahead of it; everything else waits for the game server.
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

// Requests that were on their way got lost with the connection. Those that cost nothing are sent again. Of
// equal ones only one goes out, and its answer counts for all.
void askAgain() {
  holdNobodyUp();
  const int64_t last = state->number;  // what `otherwise` sends already uses the new connection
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
    for (After& followUp : takeFollowUps(request.number))
      (*followUps)[same->number].push_back(std::move(followUp));
    request.enterStage(forgotten);
  }
  eraseForgotten();
}
const EventHandler madeAnew{reconnected, askAgain};

// ---- asking ----

// What the schema says of a request, changed by what the call says.
Awaited awaitedBy(const RecordType& type, Awaited here) {
  const Awaited& fromSchema = type.awaited;
  if (!here.reply) here.reply = fromSchema.reply;
  if (!here.news) here.news = fromSchema.news;
  here.costs = fromSchema.costs && !here.free;
  here.quietly |= fromSchema.quietly;
  return here;
}

// Notes from where the player has asked for it, and shows the wait panel. That doesn't show for quiet
// requests, for those that nobody has pressed for, and once the player has gone elsewhere.
void noteAsking(Request& request, bool quietly) {
  request.press = ++state->presses;
  request.place = placeOfAsking();
  if (quietly || state->isUnasked || state->answered.isElsewhere || !isReadyFor(request.record)) return;
  request.awaited.quietly = false;
  showPanel(request.awaited.reply);
}

void sendRecord(PackedRecord record, const Awaited& awaited, After after) {
  // Requests of this type that were given up are forgotten: the next answer belongs to the new one.
  std::erase_if(state->requests, [&](const Request& request) {
    return request.stage == over && request.record.type == record.type &&
           (!request.isHeld || request.asks(record));
  });
  state->requests.push_back({++state->number, std::move(record), awaited});
  addFollowUp(state->number, std::move(after));
  Request& request = state->requests.back();
  noteAsking(request, awaited.quietly);
  sendOrHold(request);
}

// A held request that is asked for again goes out once, after those that were asked in between.
void moveToTheEnd(int64_t number) {
  auto toTheEnd = [=](auto& list, auto numberOf) {
    const auto found = std::ranges::find(list, number, numberOf);
    // A request that isn't in the list any more is being sent right now.
    if (found != list.end()) std::rotate(found, found + 1, list.end());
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
  if (!awaited.each && (hasFollowUp(after) || !isReadyFor(record)))
    if (auto same = latestUnderWay([&](const Request& request) { return request.asks(record); });
        same && same->stage == waits && (hasFollowUp(after) || same->isHeld)) {
      const int64_t number = same->number;
      noteAsking(*same, awaited.quietly);
      if (same->isHeld) moveToTheEnd(number);
      return replaceFollowUps(number, std::move(after));
    }
  sendRecord(std::move(record), awaited, std::move(after));
}

// ---- spending ----

// The request that has to be over before this one may go out; nullptr: none. Of each type only one is under
// way at a time. With `each`, only the same record is in the way, while the server may have refused it. All
// requests that lead to another map are in each other's way until they are answered: the player would pay for
// two and get one.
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
// Whether the same request has had a good answer only just now.
bool hasToRest(const PackedRecord& record) {
  const Request* last = latestOf([&](const Request& request) { return request.record.type == record.type; });
  return last && last->stage == rests && last->asks(record);
}

int64_t wholeOf(const Field& field, const void* record) {
  return *reinterpret_cast<const int64_t*>(static_cast<const char*>(record) + field.offset);
}
// For whom or what a purchase is, however much of it.
std::string subjectOf(const Shape& shape, const void* record) {
  std::string subject;
  for (const Field& field : shape.fields)
    if (field.kind < FieldKind::f32 && !field.isAmount) subject += str(wholeOf(field, record), " ");
  return subject;
}
// What a request buys: one thing, or each of the goods that it lists.
std::vector<Purchase> purchasesOf(const PackedRecord& record) {
  const auto fields = record.type->make();
  decode(record.bytes, record.type->shape, fields.get());
  const std::string subject = subjectOf(record.type->shape, fields.get());
  std::vector<Purchase> all;
  for (const Field& field : record.type->shape.fields) {
    const bool listsGoods = field.kind == FieldKind::list && field.item->record && !field.isAmount;
    if (!listsGoods) continue;
    const void* list = static_cast<const char*>(static_cast<const void*>(fields.get())) + field.offset;
    auto item = static_cast<const char*>(field.list->items(list));
    for (int64_t count = field.list->size(list); count; --count, item += field.list->stride)
      all.emplace_back(record.type, subject + subjectOf(*field.item->record, item));
  }
  if (all.empty()) all.emplace_back(record.type, subject);
  return all;
}
// A purchase was answered. Questions about the same one that were asked before are now out of date.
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
  const bool isPress = !state->answered.isBeingHandled;
  if (!Networker::m_gameSeverMsgInited()) return turnAway("Login_noConnection");
  if (!awaited.each && hasComeSinceAsked(record)) return turnAway("Login_hasCome");
  if (!awaited.reply) return message::sendToHost(record), true;

  auto isOnItsWay = [&](const Request& request) { return request.stage == waits && request.asks(record); };
  if (Request* same = awaited.each ? nullptr : latestUnderWay(isOnItsWay)) {
    same->press = ++state->presses;
    if (same->awaited.each) takeFollowUps(same->number);  // what followed it was meant for that one alone
    replaceFollowUps(same->number, std::move(after));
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

// The request that a reply answers; nullptr: none. Replies come in the order of the requests: the oldest one
// that waits has it, otherwise one that was given up.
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

// Notes that news has come for the requests that await it, if isTold says so of them. False: there are none.
bool takeNews(uint16_t id, const auto& isTold) {
  bool any = false;
  for (size_t i = 0; i < state->requests.size(); ++i) {  // isTold may send further requests
    Request& request = state->requests[i];
    if (request.awaited.news != id || !isTold(request)) continue;
    if (request.stage == awaitsNews) notePurchase(request.record, request.awaited);
    request.hasNews = any = true;
    const Stage next = request.stageAfter(newsHasCome);
    if (next != request.stage) request.enterStage(next);  // the same stage keeps its time
  }
  eraseForgotten();
  return any;
}

}  // namespace

namespace requests {

// Nearly every answer has an error code, or a result that is 0 when all went well.
bool saysNo(const Shape& shape, const void* record) {
  auto code = std::ranges::find_if(
      shape.fields, [](std::string_view name) { return name.starts_with("m_err"); }, &Field::name);
  const Field* verdict = code != shape.fields.end() ? &*code : shape.find("m_result");
  return verdict && verdict->kind < FieldKind::f32 && wholeOf(*verdict, record);
}

void noteArrival(uint16_t id) {
  // The server refuses something, and doesn't tell what.
  static const RecordType* const refusal = findRecord("GS2U_GenErrorNotify");
  ++state->records;
  if (refusal && id == refusal->id) {
    holdNobodyUp();
    applyEvent(somethingIsRefused);
  }
  // Handlers of the news find the request over. Only where it is over once a number has changed, they run
  // first, as they change that.
  takeNews(id, [](const Request& request) { return !request.awaited.count; });
}
void noteHandled(uint16_t id) {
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
  const bool isNews = awaits(type.id);  // if it answers none of those requests, it tells what others do
  Request* const request = findAnswered(type.id, record);
  Answered answered = request ? message::takeAnswered(*request) : Answered();
  answered.isBeingHandled = true;
  if (request || !isNews) stopHoldingUp(type.id);

  const TemporaryValue now(state->answered, std::move(answered));  // a handler may cause another arrival
  if (!isWhole || (state->answered.number && saysNo(type.shape, record))) refuse();
  handle();

  const int64_t number = state->answered.number;
  const bool isRefused = state->answered.isRefused;
  if (number && isRefused) eventHub::emit(givenUp);
  if (number && !isRefused) notePurchase(state->answered.record, state->answered.awaited);
  state->answered.reply = record;
  run(takeFollowUps(number), isRefused ? &After::otherwise : &After::then);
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
  for (const Request& request : state->requests)  // of equal requests only the latest counts
    if (request.number != latest->number && request.asks(latest->record)) takeFollowUps(request.number);
  addFollowUp(latest->number, std::move(after));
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
  // Several requests may have asked to go somewhere. Now that the player has arrived, none of them may lead
  // them on.
  while (Request* request = lookUpIf(state->requests, isAnswered)) {
    takeFollowUps(state->answered.number);
    state->answered = takeAnswered(*request);
    state->answered.isBeingHandled = true;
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
    : record_(state->answered.isBeingHandled && !state->answered.number ? notAsked : state->records) {}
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
  // Requests that are still `isAhead` went out over an earlier new connection, which is lost, too.
  for (Request& request : state->requests) request.isAhead = false;
  for (const Held& held : std::exchange(state->held, {})) {
    auto request = lookUp(state->requests, held.request, &Request::number);
    if (held.request && !request) continue;  // it was given up, and asked anew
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
  followUps->clear();
}

void update(double frameTime) {
  const bool mapLoads = GameSceneManager::IsLoading();
  if (!mapLoads) handleKeptArrivals();
  // After a phone has slept, the first frame lasts as long as that, and what was answered meanwhile is
  // handled only in the next one. So a frame counts 1 s at most.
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
    isSilent |= state->isPanelShown;  // otherwise the server has said something since
    requests::stopHoldingUp(reply);
  }
  if (isSilent) floatPhrase("Login_silent");
  applyEvent(timeIsUp, isOld);
}

// Features wait for these replies by themselves.
void awaitReply(uint16_t id) { state->pending.insert(id); }
bool awaitsReply(uint16_t id) {  // marked, or awaited by a request that is on its way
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
