/*
 * Keeps the player's tasks as plain state and answers questions about them by returning copies.
 * Dealing with a task stores its id in `working` and hands the task to a script feature, which
 * gets only the id. Completing or ending that task, or switching automatic work off, sets
 * `working` back to 0. Each change to the lists themselves is made from outside through tasks(),
 * and tellTasksChanged() passes it on.
 */
#include "headless/Tasks.h"

#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/str.h"
#include "headless/GameStates.h"
#include "headless/SceneObjects.h"
#include "host/HostGuideManager.h"
#include "schema/TaskManager.h"

namespace layer {
namespace headless {
namespace {

ModuleState<Tasks> state;
// Task.target_type. For monsters and talks the player walks off, unless the task opens a screen.
enum Target { monsters, followAGuide = 50, talk = 210 };

}  // namespace

Tasks& tasks() { return *state; }

void tellTasksChanged() { callFeature("TaskManager.TaskListMsgCall"); }

void completeTask(int64_t taskId) {
  // This call comes first, while the getters still return the task. The list message follows once
  // the task has left its slot.
  callFeature("TaskManager.TaskCompleteMsgCall", {taskId, false});
  for (auto task : {&state->main, &state->bounty, &state->guild})
    if (*task && (*task)->id == taskId) task->reset();
  if (state->working == taskId) state->working = 0;
  tellTasksChanged();
}

}  // namespace headless

using headless::followAGuide;
using headless::noteRequest;
using headless::state;

namespace HostTaskManager {

std::optional<Task> GetMainTask() { return state->main; }
std::optional<Task> GetBountyTask() { return state->bounty; }
std::optional<Task> GetGuildTask() { return state->guild; }
std::vector<Task> GetBranchTasks() { return state->branches; }
int64_t GetCurrentGuildTaskSchedule() { return state->guildSchedule; }
std::vector<int64_t> GetGuildTaskStageReward() { return state->partRewards; }

void DealMainTask() {
  noteRequest("DealMainTask");
  if (state->main) DealTask(state->main->id);
}
void DealTask(int64_t taskId) {
  noteRequest(str("DealTask ", taskId));
  state->working = taskId;
  auto row = TaskData.Get(taskId);
  // A task with a JumpId other than 0, or one without a row, leaves the figure where it is.
  if (row && !row->JumpId && (row->target_type == headless::monsters || row->target_type == headless::talk))
    headless::leavePlace();
  // Only target type 50 goes to the guide. An id without a row takes the other way, too.
  callFeature(
      row && row->target_type == followAGuide ? "GuideTask.CheckGuide" : "TaskManager.OpenTargetUI",
      {taskId});
}
void EndCurTask() {
  noteRequest("EndCurTask");
  state->working = 0;
}
// Without the first test, id 0 would count as marked whenever no task is being worked on.
int64_t GetTaskAutoMark(int64_t taskId) { return taskId && taskId == state->working; }
void SetAutoTaskFlag(bool on) {
  state->automatic = on;
  if (on) return;
  // The row is looked up by `working`, so this has to happen before `working` is cleared below.
  if (const auto row = TaskData.Get(state->working); row && row->target_type == followAGuide)
    HostGuideManager::FinishId(row->target_num1);  // the player doesn't follow the guide any more
  state->working = 0;
}
void SetLastDealTaskType(int64_t type) { noteRequest(str("last task type ", type)); }

void SetGuideTaskAsAutoComplete() { noteRequest("SetGuideTaskAsAutoComplete"); }

bool CanGetActiveReward(int64_t rewardId) { return state->activeRewards.contains(rewardId); }

}  // namespace HostTaskManager
}  // namespace layer
