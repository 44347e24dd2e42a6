#pragma once
#include <optional>
#include <set>

#include "host/HostTaskManager.h"

namespace AiFridayHost {

// The player's main task, if the assistant can play it: neither a level nor a dungeon is in the way. A dungeon
// that was lost already waits until the player is strong enough for it.
std::optional<HostTaskManager::Task> mainTask(const std::set<int64_t>& lostDungeons);

// Some tasks only the player can do, such as to give something away. Nothing else tells that the host is stuck.
class Headway {
 public:
  bool isMissing(
      const HostTaskManager::Task& task);  // asked once a second: whether it made none for 5 minutes
  bool wasMissing(const std::optional<HostTaskManager::Task>& task) const;  // lately, and makes none since

 private:
  int64_t task_ = 0, progress_ = 0;
  double since_ = 0, asked_ = 0, tryAgain_ = 0;
};

}  // namespace AiFridayHost
