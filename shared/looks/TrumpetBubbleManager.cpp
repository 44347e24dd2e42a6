/*
 * Sets up the collection of loudspeaker bubbles: the tables it reads, its page and gate, the texts
 * for putting on and taking off, and its requests and answers. reg() and unreg() switch the
 * handlers for those answers on and off.
 */
#include "shared/looks/TrumpetBubbleManager.h"

#include "core/Module.h"

namespace layer {
namespace TrumpetBubbleManager {

// trumpets must stay a global object, as hearsDress takes it as a template argument.
DressCollection trumpets{{
    .base = PLoudBubblesData,
    .stars = PLoudStarData,
    .albums = PLoudLvData,
    .page = trumpetPage,
    .gate = gate,
    .mark = "DressTrumpetBubbleResolveRedPoint",
    .putOn = "使用成功",
    .takenOff = "喇叭气泡已恢复成默认",
    .star = sendDressRequest<msg::U2GS_HornBubbleAddStar>,
    .feed = sendDressRequest<msg::U2GS_HornPaopaoAddLv>,
    .wear = sendDressRequest<msg::U2GS_ChangeHornBubble>,
    .handlers = hearsDress<
        trumpets, msg::GS2U_HornBubbleUpdate, msg::GS2U_HornPaopaoUpdate, msg::GS2U_HornBubbleAddStarRet,
        msg::GS2U_HornPaopaoAddLvRet, msg::GS2U_ChangeHornBubbleRet>(),
}};

void reg() { trumpets.kind.handlers.reg(); }
void unreg() { trumpets.kind.handlers.unreg(); }

}  // namespace TrumpetBubbleManager

MODULE("manager/TrumpetBubbleManager", TrumpetBubbleManager, reg, knownAs("UnReg", unreg))

}  // namespace layer
