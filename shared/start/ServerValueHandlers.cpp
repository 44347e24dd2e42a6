#include "core/Module.h"
#include "core/message.h"
#include "shared/player/ServerValueManager.h"

namespace layer {

// Binds the handlers of all that ServerValueManager keeps, from login to logout.
namespace ServerValueHandlers {
namespace {

namespace V = ServerValueManager;
const Handlers handlers{
    V::GS2U_ServerInfo,        V::replaceSome,     V::replaceAll,       V::GS2U_CopyMapProgress,
    V::GS2U_CopyMapFightCount, V::GS2U_ServerTime, V::GS2U_VipInfoSync, V::GS2U_VipInfoUpdate};

void init() { handlers.reg(); }
// After a logout nobody hears these messages, whoever had bound a handler to them.
void unreg() {
  for (uint16_t id :
       {msg::GS2U_ServerInfo::id, msg::GS2U_VariantDataSet::id, msg::GS2U_VariantDataSetAll::id,
        msg::GS2U_CopyMapProgress::id, msg::GS2U_CopyMapFightCount::id, msg::GS2U_ServerTime::id,
        msg::GS2U_VipInfoSync::id, msg::GS2U_VipInfoUpdate::id})
    message::unreg(id);
}

}  // namespace
}  // namespace ServerValueHandlers

namespace Variant = ServerValueHandlers;  // its name outside the layer
MODULE("manager/Variant", Variant, init, knownAs("UnInit", unreg))

}  // namespace layer
