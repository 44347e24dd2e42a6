/*
 * Sets up the collection of head frames from its tables, its texts and the messages it sends and
 * hears; reg() and unreg() switch its message handlers on and off.
 */
#include "shared/looks/HeadFrameManager.h"

#include "core/Module.h"

namespace layer {
namespace HeadFrameManager {

// frames may name itself here because hearsDress takes it as a template argument, by reference,
// which doesn't need the finished object.
DressCollection frames{{
    .base = PHeadFrameData,
    .stars = PHeadFrameStarData,
    .albums = PHeadFrameLvData,
    .page = framePage,
    .gate = gate,
    .mark = "DressHeadFrameResolveRedPoint",
    .putOn = "佩戴成功",
    .takenOff = "头像框已恢复成默认头像",
    .star = sendDressRequest<msg::U2GS_HeadFrameAddStar>,
    .feed = sendDressRequest<msg::U2GS_PhotoFrameAddLv>,
    .wear = sendDressRequest<msg::U2GS_ChangeHeadFrame>,
    .handlers = hearsDress<
        frames, msg::GS2U_HeadFrameUpdate, msg::GS2U_PhotoFrameUpdate, msg::GS2U_HeadFrameAddStarRet,
        msg::GS2U_PhotoFrameAddLvRet, msg::GS2U_ChangeHeadFrame>(),
}};

void reg() { frames.kind.handlers.reg(); }
void unreg() { frames.kind.handlers.unreg(); }

}  // namespace HeadFrameManager

MODULE("manager/HeadFrameManager", HeadFrameManager, reg, knownAs("UnReg", unreg))

}  // namespace layer
