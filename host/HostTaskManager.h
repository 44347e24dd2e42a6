#pragma once
#include <cstdint>
#include <optional>
#include <string_view>
#include <vector>

// The host hears of the player's tasks from the server, and works on them by itself if the player likes.
namespace layer::HostTaskManager {

// The module that the host loads now, by LoadScript, and calls: TaskListMsgCall when the tasks below have changed,
// TaskProgressUpdateMsgCall(task, progress) and TaskCompleteMsgCall(task, multiple) as the server tells them,
// activeInfoListMsgCall and activeInfoUpdateMsgCall(activity) for what counts as active, and OpenTargetUI(task)
// when the player works on a task that leads to a screen.
void SetScriptCallback(std::string_view modulePath);

struct Task {
  int64_t id = 0;
  int64_t m_progress = 0;
};
std::optional<Task> GetMainTask();  // of the story
std::optional<Task> GetBountyTask();
std::optional<Task> GetGuildTask();
std::vector<Task> GetBranchTasks();  // beside the story
int64_t GetCurrentTaskID();          // that the player is working on, or 0

// The guild's tasks of today are a chain: 0 before the first is taken, then the number of the current one,
// and more than there are once all are done. Each part of it has a reward.
int64_t GetCurrentGuildTaskSchedule();
std::vector<int64_t> GetGuildTaskStageReward();  // the parts whose reward was taken

void DealMainTask();  // goes on with it
void DealTask(int64_t taskId);
void EndCurTask();                        // whichever the player is working on
int64_t GetTaskAutoMark(int64_t taskId);  // 1: the host works on it
void SetAutoTaskFlag(bool on);            // whether it works on tasks at all
void SetLastDealTaskType(int64_t type);   // with which it goes on

void SetGuideTaskAsAutoComplete();  // the next report is of a guide that nobody needed
void SendGuideTaskUpdate(int64_t taskId);

// What counts as active today: the reward for it, and what each activity asks for.
bool CanGetActiveReward(int64_t rewardId);
int64_t GetActiveNeedLevel(int64_t activeId);
int64_t GetActiveOpenaction(int64_t activeId);  // its function; 0 none

}  // namespace layer::HostTaskManager
