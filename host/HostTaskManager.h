#pragma once
#include <cstdint>
#include <optional>
#include <string_view>

// The host's list of tasks.
namespace HostTaskManager {

// The module whose functions the host calls on task events.
void SetScriptCallback(std::string_view modulePath);

// The task of the story.
struct MainTask {
  int64_t id = 0;
  int64_t m_progress = 0;
};
std::optional<MainTask> GetMainTask();
void DealMainTask();  // goes on with it
void EndCurTask();    // whichever the player is working on

}  // namespace HostTaskManager
