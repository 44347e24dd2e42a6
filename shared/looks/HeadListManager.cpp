#include "core/Module.h"
#include "core/eventHub.h"
#include "shared/looks/HeadManager.h"

namespace layer {

// Keeps the two lists of heads that the server sends, and raises an event for features that others
// bring along.
namespace HeadListManager {
namespace {

struct Heads {
  List<int64_t> first, second;
};
AccountState<Heads> heads;

void GS2U_PlayerHeadList(const msg::GS2U_PlayerHeadList& list) {
  *heads = {list.m_headIDList, list.m_headIDList2};
  eventHub::emit("head_playerHeadList");
}
const Handlers handlers{GS2U_PlayerHeadList};
void init() { handlers.reg(); }
void unreg() { handlers.unreg(); }

}  // namespace
}  // namespace HeadListManager

namespace FateManager = HeadListManager;  // its name outside the layer
MODULE("manager/FateManager", FateManager, init, knownAs("UnInit", unreg))

}  // namespace layer
