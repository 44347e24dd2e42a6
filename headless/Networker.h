#pragma once
#include <string_view>
#include <vector>

#include "core/codec.h"
#include "core/message.h"
#include "headless/Socket.h"

// The network of the headless host. At first records stay in memory, where tests read what was sent and hand
// over what arrives. With a loginPort they go to servers over sockets.
namespace layer::headless::net {

// The latest records that were sent. Whoever has read them may clear the list.
std::vector<Record>& sentRecords();
void receive(uint16_t id, std::string_view bytes);
template <class R>
void receive(const R& record) {
  receive(R::id, encode(R::type.shape, &record));
}

// Whether the game server takes requests. In memory it does from the start.
void setReady(bool ready);
bool isWaiting();  // the panel shows that asks the player to wait

// Stands between the game and its servers, and may change what arrives.
struct Meddler {
  virtual void goesOut(const Record& request) = 0;
  virtual void arrives(Record& record) = 0;  // a record whose id it sets to 0 never arrives

 protected:
  ~Meddler() = default;
};
inline Meddler* meddler = nullptr;

// Set these before the layer starts:
inline uint16_t loginPort = 0;    // that of a login server on this machine; 0: records stay in memory
inline bool ownsSchemas = false;  // the host exchanges records as lists of values (host/Networker.h)

void leaveGameServer();
void reconnect();  // to the same game server
void goOffline();  // records stay in memory from now on, and the game goes on
bool update();     // hands the layer what has arrived; false: nothing has

// How many records went each way, over both connections.
struct Traffic {
  int64_t sent = 0, received = 0;
};
Traffic traffic();

}  // namespace layer::headless::net
