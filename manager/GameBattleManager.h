#pragma once
#include <cstdint>

#include "core/notBuilt.h"

namespace GameBattleManager {

bool isMonsterBoss(int64_t monsterId);

inline void SendRescueMsg() { notBuilt(); }  // tells the guild's chat where the player is

}  // namespace GameBattleManager
