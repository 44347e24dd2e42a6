#pragma once
#include "schema/FBManager.h"

// The level that a dungeon asks for stands in its first condition: (-, kind, value). Some ask for none. Whether the
// player may leave the map that they are on is FBManager::isCanEnterMap; what else is asked, the dungeon's screen knows.
inline int64_t entryLevel(const DungeonBaseNewRow& dungeon) {
  const auto& conditions = dungeon.EntryCond;
  return conditions.empty() || conditions[0].size() < 3 ? 0 : conditions[0][2];
}

// All that a dungeon asks of who enters: a level, a VIP level, another dungeon that they have passed. 0 is nothing.
struct EntryConditions {
  int64_t level = 0, vip = 0, dungeon = 0;
};
inline EntryConditions entryConditions(const DungeonBaseNewRow& dungeon) {
  enum Kind : int64_t { ofLevel = 1, ofVip, ofDungeon };
  EntryConditions asked;
  for (const auto& condition : dungeon.EntryCond) {
    if (condition.size() < 3) continue;
    if (condition[1] == ofLevel) asked.level = condition[2];
    if (condition[1] == ofVip) asked.vip = condition[2];
    if (condition[1] == ofDungeon) asked.dungeon = condition[2];
  }
  return asked;
}
