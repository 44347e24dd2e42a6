#include "core/Hears.h"
#include "features/player/PlayerInfo.h"
#include "features/welfare/WelfareManager.h"

static const Hears level{PlayerInfo::levelled, [] { WelfareManager::CheckMainMenuRedPoint(2); }};
static const Hears coins{"Player_MoneyChange", [] { WelfareManager::ShowRedPoint(2); }};
