#pragma once
#include <cstdint>
#include <string_view>

#include "core/Value.h"

// The host's connections to the login server and the game server.
namespace layer::Networker {

// From now on the host calls message::hook for every record that arrives.
void RegisterScriptHooks();

// The game server takes requests: from its first record after ConnectGameServer until the connection ends. Those
// that have to wait go out when the host calls message::sendcachemsg, right then; message::clearcache drops them
// when the player leaves that server.
bool m_gameSeverMsgInited();

void Send(uint16_t id, std::string_view bytes);  // to the login server if findRecord(id) is a "U2LS_..."
std::string_view Arrived();                      // the record that has just arrived

// Some hosts own the record schemas themselves. The layer then hands them the fields' values in their order.
bool USE_NETPROTO_GTS();
void SendFields(std::string_view name, const Value& fields);
Value ArrivedFields();

void SetLoginServer(std::string_view ip, int64_t port);
// The login server tells the port as a signed 16-bit number: one above 32767 comes negative.
void ConnectGameServer(std::string_view ip, int64_t port);

bool NetIsConnection();  // to the game server, which was lost, has just come back
void HeartResume();      // and beats again

void ShowWaitMsgPanel();   // the player has to wait for an answer...
void CloseWaitMsgPanel();  // ...which has come, or isn't waited for any longer: the layer closes it by itself

}  // namespace layer::Networker
