/*
 * Describes the chat bubbles to the common DressCollection, which does all the work, and ties the
 * server's messages to it from reg() until unreg().
 */
#include "shared/looks/BubbleManager.h"

#include "core/Module.h"

namespace layer {
namespace BubbleManager {

// The order of the messages in hearsDress counts: the last three are all taken as a DressAnswer,
// so swapped ones would still compile.
DressCollection bubbles{{
    .base = PChatBubblesData,
    .stars = PChatStarData,
    .albums = PChatLvData,
    .page = bubblePage,
    .gate = gate,
    .mark = "DressBubbleResolveRedPoint",
    .putOn = "使用成功",
    .takenOff = "聊天气泡已恢复成默认",
    .star = sendDressRequest<msg::U2GS_ChatBubbleAddStar>,
    .feed = sendDressRequest<msg::U2GS_ChatPaopaoAddLv>,
    .wear = sendDressRequest<msg::U2GS_ChangeChatBubble>,
    .handlers = hearsDress<
        bubbles, msg::GS2U_ChatBubbleUpdate, msg::GS2U_ChatPaopaoUpdate, msg::GS2U_ChatBubbleAddStarRet,
        msg::GS2U_ChatPaopaoAddLvRet, msg::GS2U_ChangeChatBubbleRet>(),
}};

void reg() { bubbles.kind.handlers.reg(); }
void unreg() { bubbles.kind.handlers.unreg(); }

}  // namespace BubbleManager

MODULE("manager/BubbleManager", BubbleManager, reg, knownAs("UnReg", unreg))

}  // namespace layer
