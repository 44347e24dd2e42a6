#pragma once
#include <cstdint>
#include <string>

#include "core/List.h"
#include "schema/MonsterInfo.h"

// What the tables tell of monsters, by their ids in MonsterBase.
namespace layer::MonsterInfo {

bool isBoss(int64_t monsterId);
std::string nameOf(int64_t monsterId);  // "" for a monster that isn't in the table
// A dungeon's `MonsterAttr` has a row for each of its monsters: a fixed level, or one that follows the level
// of the player or of the world. `place` is the index of the monster's row.
int64_t levelOf(const List<List<int64_t>>& attributes, int64_t place);

}  // namespace layer::MonsterInfo
