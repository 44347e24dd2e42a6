#include "features/vip/LifeCardManager.h"

#include "core/Module.h"
#include "core/message.h"
#include "features/player/HearsVariants.h"
#include "features/player/VariantDataSetInfo.h"
#include "schema/LifeCardManager.h"
#include "screens/gates.h"
#include "shared/notices/say.h"

namespace LifeCardManager {
namespace {

constexpr Gate gate{.functionId = 244, .switchId = 188};

void redraw() { iochandler::onmsg(changed); }
const HearsVariants owned{Variant_Type_FixedPlayer, 14, redraw};
const HearsVariants taken{Variant_Type_DynamicPlayer, 3, redraw};

void GS2U_LifeCardFinish(const msg::GS2U_LifeCardFinish& reply) {
  if (!refused(reply.m_error)) redraw();
}
const Handlers handlers{GS2U_LifeCardFinish};

}  // namespace

bool isOwned(int64_t card) {
  const auto& info = VariantDataSetInfo::info();
  return (card == bigLifeCard ? info.BigLifeCardState : info.LifeCardState) != 0;
}
bool canBuy(int64_t card) {
  return gate.isOpen() && !isOwned(card) && (card == lifeCard || isOwned(lifeCard));
}
bool GetLifeCardCanBuy() { return canBuy(lifeCard); }
bool GetBigLifeCardCanBuy() { return canBuy(bigLifeCard); }
bool hasReward(int64_t card) {
  const auto& info = VariantDataSetInfo::info();
  return isOwned(card) && (card == bigLifeCard ? info.BigLifeCardDayState : info.LifeCardDayState) == 0;
}

void SendU2GS_LifeCardFinish(int64_t card, int64_t type) {
  sendOnce(msg::U2GS_LifeCardFinish{.m_type = type, .m_id = card}, awaiting<msg::GS2U_LifeCardFinish>);
}

}  // namespace LifeCardManager

MODULE(
    "manager/LifeCardManager", LifeCardManager, GetLifeCardCanBuy, GetBigLifeCardCanBuy,
    SendU2GS_LifeCardFinish)
