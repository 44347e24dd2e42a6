#include "core/ModuleState.h"
#include "core/callFeature.h"
#include "core/message.h"
#include "core/timer.h"
#include "host/HostGuideManager.h"
#include "host/HostTaskManager.h"
#include "host/LocalPlayer.h"
#include "host/Screens.h"
#include "schema/GuideManager.h"
#include "schema/TaskManager.h"

// The player's tasks, and the guides that some of them wait for. A guide is over at once.
namespace layer {
namespace HostTaskManager {

static AccountState<int64_t> taskAtWork;

[[gnu::weak]] void DealTask(int64_t taskId) {
  constexpr int64_t followAGuide = 50;
  *taskAtWork = taskId;
  const bool isGuide = TaskData.Get(taskId).orEmpty().target_type == followAGuide;
  callFeature(isGuide ? "GuideTask.CheckGuide" : "TaskManager.OpenTargetUI", {taskId});
}
[[gnu::weak]] void DealMainTask() {
  if (const auto task = GetMainTask()) DealTask(task->id);
}
// The assistant deals with a task again until it reads here that the player works on it.
[[gnu::weak]] int64_t GetTaskAutoMark(int64_t taskId) { return taskId == *taskAtWork; }
[[gnu::weak]] int64_t GetCurrentTaskID() {
  const auto task = GetMainTask();
  return task ? task->id : 0;
}
[[gnu::weak]] void EndCurTask() { *taskAtWork = 0; }
[[gnu::weak]] void SetAutoTaskFlag(bool on) {
  if (!on) EndCurTask();
}
[[gnu::weak]] void SendGuideTaskUpdate(int64_t taskId) {
  send(msg::U2GS_TaskProgressUpdate{.m_taskID = taskId, .m_progress = 1});
}

}  // namespace HostTaskManager

[[gnu::weak]] void HostGuideManager::ShowGuide(int64_t guideId) {
  const int64_t last = GuideData.Get(guideId).orEmpty().last_ID;
  ScriptCallHost::PostCallScriptFunction([guide = last ? last : guideId] {
    callFeature("GuideTask.HidePanel");
    callFeature("GuideManager.CheckFinishTask", {guide});
    callFeature("GuideTask.OnFinishGuide", {guide});
  });
}
[[gnu::weak]] void HostGuideManager::DelayShowGuide(int64_t guideId, double seconds) {
  timer::delay(seconds, [guideId] { ShowGuide(guideId); });
}
[[gnu::weak]] int64_t ScriptCallHost::GetGuideId() { return HostGuideManager::GetGuideId(); }

}  // namespace layer
