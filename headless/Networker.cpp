/*
 * Carries records between the layer and its servers, or keeps them in memory when there are no
 * sockets. Send() passes a request to the login or game connection and keeps a copy in the sent
 * list. update() reads both connections and gives each record to receive(), which holds it as the
 * arrived one while message::hook runs. Handlers read it there through Arrived() or
 * ArrivedFields(). Nothing is delivered before RegisterScriptHooks().
 */
#include "headless/Networker.h"

#include <chrono>

#include "core/ModuleState.h"
#include "core/codec.h"
#include "core/print.h"
#include "headless/keepLatest.h"
#include "host/GameStates.h"
#include "host/Networker.h"
#include "host/Notices.h"
#include "host/Texts.h"

namespace layer {
namespace headless::net {
namespace {

struct State {
  std::vector<Record> sent;
  std::string_view arrived;
  const RecordType* arrivedType = nullptr;
  bool sockets = loginPort != 0;
  // ready takes its first value from sockets, which must therefore be declared above it.
  bool hooked = false, ready = !sockets, waiting = false;
  bool joining = false;  // connected to a game server that hasn't sent anything yet
  bool lost = false;     // the player is being sent back to the login

  std::string loginIp, gameIp;
  uint16_t loginServer = 0, gameServer = 0;
  Socket login, game;
};
ModuleState<State> state;

// The login server tells the port as a signed 16-bit number.
uint16_t plainPort(int64_t port) { return static_cast<uint16_t>(port); }

void reportLoss(const Piece& why) {
  state->waiting = false;  // the answer won't come any more
  printWarning(str("connection lost: ", why.text()));
  // Sends the player to the login just once, though both connections may fail; leaveGameServer()
  // resets the flag.
  if (!std::exchange(state->lost, true))
    ScriptCallHost::ShowGoLogin(ScriptCallHost::phrase("Login_noConnection"));
}

Socket connect(const std::string& ip, uint16_t port) {
  try {
    return Socket(ip, port);
  } catch (const std::exception& failure) {
    reportLoss(failure.what());
    return {};
  }
}

// Records whose name begins with "U2LS_" go to the login server, which is connected when one is
// sent and no connection is open. Others, unknown ids included, go to the game server.
Socket& serverOf(uint16_t id) {
  const RecordType* type = findRecord(id);
  if (!type || !type->name().starts_with("U2LS_")) return state->game;
  if (!state->login.open()) state->login = connect(state->loginIp, state->loginServer);
  return state->login;
}

using std::chrono::steady_clock;

bool receiveUntil(Socket& socket, steady_clock::time_point end) {
  bool any = false;
  while (auto record = socket.receive()) {
    receive(record->id, record->bytes);
    any = true;
    // The time is checked after a record is handled, so at least one gets through in each call, if
    // any waits.
    if (steady_clock::now() >= end) break;
  }
  if (socket.open() || socket.whyClosed().empty()) return any;
  // An empty socket takes its place, so the next frame doesn't report the same loss again.
  const std::string why = std::exchange(socket, {}).whyClosed();
  // The login server may close its connection if nothing was asked.
  if (&socket == &state->game || state->waiting) reportLoss(why);
  return any;
}

}  // namespace

std::vector<Record>& sentRecords() { return state->sent; }

void receive(uint16_t id, std::string_view bytes) {
  if (!state->hooked) return;
  // Declared out here because bytes may point into it until the hook has run.
  Record changed;
  if (meddler) {
    meddler->arrives(changed = {id, std::string(bytes)});
    if (!changed.id) return;
    bytes = changed.bytes;
  }
  // A handler may cause another receive(); the outer record is put back afterwards, so that its
  // handler can go on reading it.
  auto before = std::pair(state->arrived, state->arrivedType);
  state->arrived = bytes;
  state->arrivedType = findRecord(id);
  // The first known record that isn't a login server's shows that the game server answers.
  // setReady() then sends the cached requests, before this record is handled.
  if (state->joining && state->arrivedType && !state->arrivedType->name().starts_with("LS2U_"))
    setReady(true);
  message::hook(id);
  std::tie(state->arrived, state->arrivedType) = before;
}

void setReady(bool ready) {
  // Set before the cache is sent, so that m_gameSeverMsgInited() already says yes meanwhile.
  state->ready = ready;
  state->joining = false;
  if (ready) message::sendcachemsg();
}

bool isWaiting() { return state->waiting; }

void leaveGameServer() {
  state->game = {};
  state->ready = !state->sockets;
  state->waiting = state->joining = state->lost = false;
  message::clearcache();
}

void reconnect() {
  state->waiting = false;
  if (state->sockets) state->game = connect(state->gameIp, state->gameServer);
}

// With sockets off, Send() only keeps records and update() no longer takes ready away.
void goOffline() {
  state->sockets = state->joining = state->waiting = false;
  state->ready = true;
  state->login = {};
  state->game = {};
}

bool update() {
  // Each server has this much time in a frame, however much it sends; the rest waits for the next frame.
  constexpr std::chrono::milliseconds most(50);
  bool any = receiveUntil(state->login, steady_clock::now() + most);
  // With || the game server wouldn't be read in a frame where the login server sent something.
  any |= receiveUntil(state->game, steady_clock::now() + most);
  if (state->sockets && !state->game.open()) state->ready = false;
  return any;
}

Traffic traffic() {
  return {state->login.sent + state->game.sent, state->login.received + state->game.received};
}

}  // namespace headless::net

namespace Networker {

using headless::net::state;

void RegisterScriptHooks() { state->hooked = true; }
bool m_gameSeverMsgInited() { return state->ready; }

void Send(uint16_t id, std::string_view bytes) {
  if (state->sockets) headless::net::serverOf(id).send(id, bytes);
  headless::Record request{id, std::string(bytes)};
  if (headless::net::meddler) headless::net::meddler->goesOut(request);
  headless::keepLatest(state->sent, std::move(request));
}

std::string_view Arrived() { return state->arrived; }

bool USE_NETPROTO_GTS() { return headless::net::ownsSchemas; }

void SendFields(std::string_view name, const Value& fields) {
  message::PackedRecord record = message::create(name, fields);
  if (record.type) Send(record.type->id, record.bytes);
}

Value ArrivedFields() {
  const RecordType* type = state->arrivedType;
  if (!type) return {};
  auto record = type->make();
  return decode(state->arrived, type->shape, record.get()) ? toValue(type->shape, record.get()) : Value();
}

void SetLoginServer(std::string_view ip, int64_t port) {
  state->loginIp = ip;
  // A port told as -14536 becomes 65536 - 14536 = 51000.
  state->loginServer = headless::net::plainPort(port);
}

void ConnectGameServer(std::string_view ip, int64_t port) {
  state->gameIp = ip;
  state->gameServer = headless::net::plainPort(port);
  if (state->sockets) state->game = headless::net::connect(state->gameIp, state->gameServer);
  // Stays so until receive() sees the game server's first record or setReady(true) is called, in
  // memory too.
  state->ready = false;
  state->joining = true;
}

void ShowWaitMsgPanel() { state->waiting = true; }
void CloseWaitMsgPanel() { state->waiting = false; }

}  // namespace Networker
}  // namespace layer
