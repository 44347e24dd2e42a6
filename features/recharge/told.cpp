#include "core/Hears.h"
#include "features/player/PlayerInfo.h"
#include "features/recharge/RechargeManager.h"

static const Hears vip{
    PlayerInfo::gainedVip, [](const Value& gain) { RechargerManager::openGetVipExpPanel(gain.whole()); }};
