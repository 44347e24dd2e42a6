#pragma once
#include "schema/FBManager.h"

// The level that a dungeon asks for stands in its first condition: (-, kind, value). Some ask for none. Whether the
// player may leave the map that they are on is FBManager::isCanEnterMap; what else is asked, the dungeon's screen knows.
inline int64_t entryLevel(const DungeonBaseNewRow& dungeon) {
  const auto& conditions = dungeon.EntryCond;
  return conditions.empty() || conditions[0].size() < 3 ? 0 : conditions[0][2];
}
