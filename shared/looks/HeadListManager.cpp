#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/eventHub.h"
#include "core/message.h"
#include "schema/DressManager.h"

namespace layer {

// Keeps the server's two lists of heads for features that others bring along, and tells them by an event.
namespace HeadListManager {
namespace {

AccountState<msg::GS2U_PlayerHeadList> heads;

void GS2U_PlayerHeadList(const msg::GS2U_PlayerHeadList& all) {
  *heads = all;
  eventHub::emit("head_playerHeadList");
}
const List<int64_t>& headIDList() { return heads->m_headIDList; }
const List<int64_t>& headIDList2() { return heads->m_headIDList2; }
const Handlers handlers{GS2U_PlayerHeadList};
void init() { handlers.reg(); }
void unreg() { handlers.unreg(); }

}  // namespace
}  // namespace HeadListManager

namespace FateManager = HeadListManager;  // its name outside the layer
MODULE("manager/FateManager", FateManager, init, knownAs("UnInit", unreg), headIDList, headIDList2)

}  // namespace layer
