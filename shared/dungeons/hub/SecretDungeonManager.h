#pragma once
#include "core/List.h"
#include "schema/DungeonHubManager.h"
#include "shared/buying/RunCounts.h"

// The secret dungeons that are a tab of the hub. Those to which friends are invited are in DungeonRequests.h.
namespace layer::SecretDungeonManager {

bool isCompleted(int64_t dungeonId);
const List<msg::ExtendDungeon>& secretDungeonList();  // the open ones, with the stars that the player has won
RunCounts counts();                                   // today's runs, of all secret dungeons together

}  // namespace layer::SecretDungeonManager
