#include "core/Hears.h"
#include "features/arenas/battlefield/BattleFieldManager.h"

static const Hears guild{"Player_QuitTimeChange", [] { BattleFieldManager::initRedPoint(); }};
