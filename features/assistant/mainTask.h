#pragma once
#include <optional>
#include <set>

#include "host/HostTaskManager.h"

namespace AiFridayHost {

// The player's main task, if the assistant can play it: neither a level nor a dungeon is in the way. A dungeon
// that was lost already waits until the player is strong enough for it.
std::optional<HostTaskManager::Task> mainTask(const std::set<int64_t>& lostDungeons);

}  // namespace AiFridayHost
