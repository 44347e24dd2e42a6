#pragma once
#include <string_view>
#include <vector>

#include "core/codec.h"
#include "core/message.h"
#include "headless/Socket.h"

// The network of the headless host. Records stay in memory, where tests read what was sent and hand over what
// arrives; or they go over sockets.
namespace layer::headless::net {

std::vector<Record>& sentRecords();  // the latest; whoever has read it may clear it
void receive(uint16_t id, std::string_view bytes);
template <class R>
void receive(const R& record) {
  receive(R::id, encode(R::type.shape, &record));
}

void setReady(bool ready);  // whether the game server takes requests; in memory it does from the start
bool isWaiting();           // the wait panel shows

// Somebody between the game and its servers, who may change what arrives.
struct Meddler {
  virtual void goesOut(const Record& request) = 0;
  virtual void arrives(Record& record) = 0;  // without an id the game never hears of it

 protected:
  ~Meddler() = default;
};
inline Meddler* meddler = nullptr;

// Settled before the layer starts:
inline uint16_t loginPort = 0;    // of a login server on this machine; 0 keeps records in memory
inline bool ownsSchemas = false;  // for a host that knows the record schemas itself

void leaveGameServer();
void reconnect();  // to the same one
void goOffline();  // from now on records stay in memory, and the game goes on
bool update();     // hands on what has arrived; true when anything has

// Records that went out and came in over all connections.
struct Traffic {
  int64_t sent = 0, received = 0;
};
Traffic traffic();

}  // namespace layer::headless::net
