#pragma once
#include "core/List.h"
#include "shared/buying/RunCounts.h"
#include "shared/dungeons/hub/DungeonHubManager/DungeonHubManager.h"

// The sea of the abyss, where ornaments are found: a tab of the hub.
namespace layer::SeaOfAbyssManager {

bool isCompleted(int64_t dungeonId);
const List<msg::ExtendDungeon>& abyssDungeons();  // those that are open, with their stars
RunCounts counts();  // of all of them together, with every purchase and sweep already in them

void sweep(int64_t dungeonId, bool callsBoss = false);

}  // namespace layer::SeaOfAbyssManager
