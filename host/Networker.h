#pragma once
#include <cstdint>
#include <string_view>

#include "core/Value.h"

// The host's connections to the login server and the game server.
namespace layer::Networker {

// From now on the host calls message::hook for every record that arrives.
void RegisterScriptHooks();

// Whether the game server takes requests: true from its first record after ConnectGameServer until the
// connection ends. While it is false, the layer keeps its requests, and sends them once the host calls
// message::sendcachemsg. When the player leaves that server, the host calls message::clearcache, which drops
// them.
bool m_gameSeverMsgInited();

// Sends a record: to the login server if the name of findRecord(id) begins with "U2LS_", else to the game
// server.
void Send(uint16_t id, std::string_view bytes);
std::string_view Arrived();  // the bytes of the record that has just arrived

// Some hosts know the schemas of records themselves (true). The layer then exchanges lists of the fields'
// values with them, in the order of the schema, instead of bytes.
bool USE_NETPROTO_GTS();
void SendFields(std::string_view name, const Value& fields);
Value ArrivedFields();

void SetLoginServer(std::string_view ip, int64_t port);
// The login server tells the port as a signed 16-bit number: one above 32767 comes negative.
void ConnectGameServer(std::string_view ip, int64_t port);

// The lost connection to the game server was just made anew, and the server is still telling what was missed.
bool NetIsConnection();
// Ends that: the layer has heard everything.
void HeartResume();

// A panel that keeps the player from tapping while an answer is awaited. The layer closes it by itself.
void ShowWaitMsgPanel();
void CloseWaitMsgPanel();

}  // namespace layer::Networker
