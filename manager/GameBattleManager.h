#pragma once
#include <cstdint>

namespace GameBattleManager {

bool isMonsterBoss(int64_t monsterId);

}  // namespace GameBattleManager
