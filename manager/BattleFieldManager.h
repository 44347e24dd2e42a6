/*
 * Lets other code ask for the battlefield's red point as a plain bool.
 */
#pragma once
#include "core/notBuilt.h"

namespace BattleFieldManager {

inline bool initRedPoint() { return notBuilt(); }

}  // namespace BattleFieldManager
