#pragma once
#include <optional>
#include <set>

#include "host/HostTaskManager.h"

namespace layer::JobRunner {

// The player's main task, if the assistant can play it: neither a level nor a dungeon is in the way. A dungeon
// that was lost already waits until the player is strong enough for it.
std::optional<HostTaskManager::Task> mainTask(const std::set<int64_t>& lostDungeons);

// Some tasks only the player can do, such as to give something away. Nothing else tells that the host is stuck.
// What makes no headway for 5 minutes is let go; this is asked while the host works on it.
bool giveUpIfStuck(const HostTaskManager::Task& task);
bool isForPlayer(const std::optional<HostTaskManager::Task>& task);  // it was let go, and made none since
void tryAllAnew();

}  // namespace layer::JobRunner
