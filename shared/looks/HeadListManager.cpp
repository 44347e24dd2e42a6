#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/eventHub.h"
#include "core/message.h"
#include "shared/looks/HeadManager.h"

namespace layer {

// For features that others bring along: asks the server for its two lists of heads, keeps them, and tells by an
// event that they have come.
namespace HeadListManager {
namespace {

AccountState<msg::GS2U_PlayerHeadList> heads;

void GS2U_PlayerHeadList(const msg::GS2U_PlayerHeadList& all) {
  *heads = all;
  eventHub::emit("head_playerHeadList");
}
void askForHeads() { send(msg::U2GS_PlayerHeadList{}); }
void wearHead(int64_t id) { HeadManager::heads.wear(id, true); }
const List<int64_t>& headIDList() { return heads->m_headIDList; }
const List<int64_t>& headIDList2() { return heads->m_headIDList2; }
const Handlers handlers{GS2U_PlayerHeadList};
void init() { handlers.reg(); }
void unreg() { handlers.unreg(); }

}  // namespace
}  // namespace HeadListManager

namespace FateManager = HeadListManager;  // its name outside the layer
MODULE(
    "manager/FateManager", FateManager, init, knownAs("UnInit", unreg), headIDList, headIDList2,
    knownAs("U2GS_PlayerHeadList", askForHeads), knownAs("U2GS_ChangePlayerHead", wearHead))

}  // namespace layer
