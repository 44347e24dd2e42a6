#pragma once
#include <set>

#include "host/HostTaskManager.h"

// The player's tasks as the headless host keeps them. It only marks the one that it would work on.
namespace layer::headless {

struct Tasks {
  std::optional<HostTaskManager::Task> main, bounty, guild;
  std::vector<HostTaskManager::Task> branches;
  int64_t guildSchedule = 0;
  std::vector<int64_t> partRewards;
  std::set<int64_t> activeRewards;  // that wait
  bool automatic = false;
  int64_t working = 0;  // on this task
};
Tasks& tasks();

void tellTasksChanged();            // tells the layer
void completeTask(int64_t taskId);  // the server says so

}  // namespace layer::headless
