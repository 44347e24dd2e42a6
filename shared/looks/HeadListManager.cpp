#include "core/Module.h"
#include "core/eventHub.h"
#include "core/message.h"
#include "schema/DressManager.h"

namespace layer {

// When the server has sent its two lists of heads, this raises an event for features that others bring along.
namespace HeadListManager {
namespace {

void GS2U_PlayerHeadList(const msg::GS2U_PlayerHeadList&) { eventHub::emit("head_playerHeadList"); }
const Handlers handlers{GS2U_PlayerHeadList};
void init() { handlers.reg(); }
void unreg() { handlers.unreg(); }

}  // namespace
}  // namespace HeadListManager

namespace FateManager = HeadListManager;  // its name outside the layer
MODULE("manager/FateManager", FateManager, init, knownAs("UnInit", unreg))

}  // namespace layer
