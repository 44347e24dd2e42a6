#pragma once
#include "config/columns.h"
#include "schema/DungeonManager.h"

namespace layer {

// The level that a dungeon asks for, if that is its first condition, (-, kind, value). For dungeons that also
// ask for something else, take entryConditions. Whether the player may go there from their map,
// DungeonManager::canEnterMap tells.
inline int64_t entryLevel(const DungeonBaseNewRow& dungeon) {
  const auto& conditions = dungeon.EntryCond;
  return conditions.empty() || conditions[0].size() < 3 ? 0 : conditions[0][2];
}

// The conditions of a dungeon: a level, a VIP level, or another dungeon that the player has passed. All have
// to be met, also if there are several of one kind.
enum class EntryKind : int64_t { level = 1, vip, dungeon };
inline List<int64_t> entryValues(const DungeonBaseNewRow& dungeon, EntryKind kind) {
  List<int64_t> values;
  for (const auto& [group, its, value] : rowsOf<3>(dungeon.EntryCond))
    if (its == int64_t(kind)) values.push_back(value);
  return values;
}

// The last condition of each kind, which screens show; 0: there is none.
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
