#include "manager/GameBattleManager.h"

#include "schema/GameBattleManager.h"

bool GameBattleManager::isMonsterBoss(int64_t monsterId) {
  constexpr int64_t bosses[] = {3, 4, 5, 10, 14};
  auto row = MonsterBaseData.Get(monsterId);
  return row && contains(bosses, row->MonsterType);
}
