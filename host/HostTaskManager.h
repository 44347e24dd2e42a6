#pragma once
#include <string_view>

// The host's list of tasks.
namespace HostTaskManager {

// The module whose functions the host calls on task events.
void SetScriptCallback(std::string_view modulePath);

}  // namespace HostTaskManager
