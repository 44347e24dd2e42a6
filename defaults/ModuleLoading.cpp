#include "core/Module.h"
#include "host/GameSceneManager.h"
#include "host/HostTaskManager.h"

namespace layer {

// These only load the module. An engine that has something to tell it defines the function itself, and then
// calls the module's.
[[gnu::weak]] void HostTaskManager::SetScriptCallback(std::string_view modulePath) { LoadScript(modulePath); }
[[gnu::weak]] void GameSceneManager::InitUITriggerManager(std::string_view modulePath) {
  LoadScript(modulePath);
}

}  // namespace layer
