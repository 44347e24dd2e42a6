#pragma once
#include <cstdint>
#include <optional>
#include <string_view>
#include <vector>

// The player's tasks. The host hears of them from the server, and works on them by itself if the player wants
// that.
namespace layer::HostTaskManager {

// The host loads that module now, by LoadScript, and from then on calls its functions:
//   TaskListMsgCall                              the tasks below have changed
//   TaskProgressUpdateMsgCall(task, progress)    as the server tells them
//   TaskCompleteMsgCall(task, multiple)
//   activeInfoListMsgCall                        the server has told all daily activities
//   activeInfoUpdateMsgCall(activity)            it has told one of them anew
//   OpenTargetUI(task)                           the player works on a task that leads to a screen
void SetScriptCallback(std::string_view modulePath);

struct Task {
  int64_t id = 0;
  int64_t m_progress = 0;
};
std::optional<Task> GetMainTask();  // the present task of the story
std::optional<Task> GetBountyTask();
std::optional<Task> GetGuildTask();
std::vector<Task> GetBranchTasks();  // tasks beside the story
int64_t GetCurrentTaskID();          // the task on which the player is working; 0: none

// The guild's tasks of a day come one after the other: the number of the present one. 0: none was taken yet;
// more than there are: all are done. The chain has several parts, each with a reward.
int64_t GetCurrentGuildTaskSchedule();
std::vector<int64_t> GetGuildTaskStageReward();  // the parts whose reward the player has taken

void DealMainTask();  // goes on with the task of the story
void DealTask(int64_t taskId);
void EndCurTask();                        // stops working on the present task
int64_t GetTaskAutoMark(int64_t taskId);  // 1: the host works on it by itself
void SetAutoTaskFlag(bool on);            // whether the host works on tasks by itself
void SetLastDealTaskType(int64_t type);   // the type of task with which it goes on

// The next SendGuideTaskUpdate tells the server that the guide ended by itself, as the player didn't need it.
void SetGuideTaskAsAutoComplete();
void SendGuideTaskUpdate(int64_t taskId);

// Points for being active today: whether a reward can be taken, and what a player needs for each activity.
bool CanGetActiveReward(int64_t rewardId);
int64_t GetActiveNeedLevel(int64_t activeId);
int64_t GetActiveOpenaction(int64_t activeId);  // the id of the function (Openaction) that it needs; 0: none

}  // namespace layer::HostTaskManager
