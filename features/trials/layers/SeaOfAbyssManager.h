#pragma once
#include "core/List.h"
#include "shared/buying/RunCounts.h"
#include "shared/dungeons/hub/DungeonHubManager/DungeonHubManager.h"

// The sea of the abyss: dungeons where ornaments are found, on a tab of the dungeon hub.
namespace layer::SeaOfAbyssManager {

bool isCompleted(int64_t dungeonId);
const List<msg::ExtendDungeon>& abyssDungeons();  // the open ones, with the stars that the player has there
RunCounts counts();                               // today's runs, which all these dungeons share

void sweep(int64_t dungeonId, bool callsBoss = false);

}  // namespace layer::SeaOfAbyssManager
