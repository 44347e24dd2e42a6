/*
 * Ties news of the player to the recharge managers: gained VIP opens its panel with the amount, an
 * updated value renews the entrance, and a told day runs the reset.
 */
#include "core/Hears.h"
#include "features/player/HearsVariants.h"
#include "features/player/PlayerInfo.h"
#include "features/player/VariantDataSetInfo.h"
#include "features/recharge/RechargeDayGetManager.h"
#include "features/recharge/RechargeManager.h"

static const Hears vip{
    PlayerInfo::gainedVip, [](const Value& gain) { RechargerManager::openGetVipExpPanel(gain.whole()); }};
static const HearsVariants recharged{
    Variant_Type_FixedPlayer, 13, RechargerManager::ShowEntranceAfterRecharge, HearsVariants::updates};
static const Hears day{VariantDataSetInfo::dayTold, RechargeDayGetManager::CrossDayReset};
