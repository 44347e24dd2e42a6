#pragma once
#include "core/List.h"
#include "schema/DungeonHubManager.h"
#include "shared/buying/RunCounts.h"

// The secret dungeons: a tab of the hub.
namespace layer::SecretDungeonManager {

bool isCompleted(int64_t dungeonId);
const List<msg::ExtendDungeon>& secretDungeonList();  // those that are open, with their stars
RunCounts counts();  // of all of them together, with every purchase and sweep already in them

}  // namespace layer::SecretDungeonManager
