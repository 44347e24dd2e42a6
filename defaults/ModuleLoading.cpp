#include "core/Module.h"
#include "host/GameSceneManager.h"
#include "host/HostTaskManager.h"

namespace layer {

// The modules are loaded here. What they hear of is for the engine to tell them.
[[gnu::weak]] void HostTaskManager::SetScriptCallback(std::string_view modulePath) { LoadScript(modulePath); }
[[gnu::weak]] void GameSceneManager::InitUITriggerManager(std::string_view modulePath) {
  LoadScript(modulePath);
}

}  // namespace layer
