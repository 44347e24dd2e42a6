#include "shared/guides/AdviceManager.h"

#include "core/Module.h"
#include "core/message.h"
#include "schema/AdviceManager.h"

namespace layer {
namespace AdviceManager {
namespace {

// The answers are only awaited: what the player has bought arrives with the news of the bags.
void GS2U_StrongerInfo(const msg::GS2U_StrongerInfo&) {}
void GS2U_StrongerBuy(const msg::GS2U_StrongerBuy&) {}
const Handlers handlers{GS2U_StrongerInfo, GS2U_StrongerBuy};
void init() { handlers.reg(); }

}  // namespace

void askForAdvice() { send(msg::U2GS_StrongerInfo{}); }
void buyRecommended(int64_t recommended) { send(msg::U2GS_StrongerBuy{.m_recommendBuy = recommended}); }

}  // namespace AdviceManager

namespace ASystrmManager = AdviceManager;  // its name outside the layer
MODULE(
    "manager/ASystrmManager", ASystrmManager, init, knownAs("U2GS_StrongerInfo", askForAdvice),
    knownAs("U2GS_StrongerBuy", buyRecommended))

}  // namespace layer
