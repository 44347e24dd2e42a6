#pragma once
#include "core/notBuilt.h"

namespace BattlePassManager {

inline void RequestUpdatePlayerInfo() { notBuilt(); }  // asks how far the player has come

}  // namespace BattlePassManager
