#pragma once
#include <set>

#include "host/HostTaskManager.h"

// The player's tasks, as tests and plays set them. Where an engine would work on a task, this host notes
// which, and has the layer open the task's screen or guide.
namespace layer::headless {

struct Tasks {
  std::optional<HostTaskManager::Task> main, bounty, guild;
  std::vector<HostTaskManager::Task> branches;
  int64_t guildSchedule = 0;
  std::vector<int64_t> partRewards;
  std::set<int64_t> activeRewards;  // those that can be taken
  bool automatic = false;
  int64_t working = 0;  // the task on which the host would be working; 0: none
};
Tasks& tasks();

void tellTasksChanged();            // tells the layer
void completeTask(int64_t taskId);  // the server tells that it is done

}  // namespace layer::headless
