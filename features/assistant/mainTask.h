#pragma once
#include <optional>
#include <set>

#include "host/HostTaskManager.h"

namespace layer::JobRunner {

// The player's main task, if the assistant can play it now: nothing if it asks for a higher level, or for a
// dungeon that the player can't enter, or has lost and isn't strong enough for.
std::optional<HostTaskManager::Task> mainTask(const std::set<int64_t>& lostDungeons);

// Some tasks only the player can do, such as giving something away: the host, which plays the tasks, gets
// stuck then. This is called each second while it plays one. After 5 minutes without progress, or half an hour
// in a dungeon, the task is left to the player, and this returns true.
bool giveUpIfStuck(const HostTaskManager::Task& task);
bool isForPlayer(const std::optional<HostTaskManager::Task>& task);  // left to them, and no progress since
void tryAllAnew();                                                   // tasks that were left to the player

}  // namespace layer::JobRunner
