#pragma once
#include "config/columns.h"
#include "schema/DungeonManager.h"

namespace layer {

// The value of a dungeon's first condition: (-, kind, value). That is the level, for dungeons that ask for nothing else;
// of any other, entryConditions tells it. Whether the player may leave the map that they are on is
// DungeonManager::canEnterMap; what else is asked, the dungeon's screen knows.
inline int64_t entryLevel(const DungeonBaseNewRow& dungeon) {
  const auto& conditions = dungeon.EntryCond;
  return conditions.empty() || conditions[0].size() < 3 ? 0 : conditions[0][2];
}

// What a dungeon asks of who enters, each with a value: a level, a VIP level, another dungeon that they have passed. All
// of it has to be met, also where one kind stands there several times.
enum class EntryKind : int64_t { level = 1, vip, dungeon };
inline List<int64_t> entryValues(const DungeonBaseNewRow& dungeon, EntryKind kind) {
  List<int64_t> values;
  for (const auto& [group, its, value] : rowsOf<3>(dungeon.EntryCond))
    if (its == int64_t(kind)) values.push_back(value);
  return values;
}

// The last of each kind, which screens show. 0 is nothing.
struct EntryConditions {
  int64_t level = 0, dungeon = 0;
};
inline EntryConditions entryConditions(const DungeonBaseNewRow& dungeon) {
  auto last = [&](EntryKind kind) {
    const auto values = entryValues(dungeon, kind);
    return values.empty() ? 0 : values.back();
  };
  return {last(EntryKind::level), last(EntryKind::dungeon)};
}

}  // namespace layer
