/*
 * Calls BattleFieldManager::initRedPoint when dynamic player variant 51 changes or the event
 * Player_QuitTimeChange arrives.
 */
#include "core/Hears.h"
#include "features/arenas/battlefield/BattleFieldManager.h"
#include "features/player/HearsVariants.h"

static const HearsVariants quitToday{Variant_Type_DynamicPlayer, 51, BattleFieldManager::initRedPoint};

static const Hears guild{"Player_QuitTimeChange", [] { BattleFieldManager::initRedPoint(); }};
