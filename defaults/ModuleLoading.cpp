#include "core/Module.h"
#include "host/GameSceneManager.h"
#include "host/HostTaskManager.h"

namespace layer {

// These only load the module. An engine that has something to tell the module defines the function itself,
// loads the module there, and later calls the functions that the header names.
[[gnu::weak]] void HostTaskManager::SetScriptCallback(std::string_view modulePath) { LoadScript(modulePath); }
[[gnu::weak]] void GameSceneManager::InitUITriggerManager(std::string_view modulePath) {
  LoadScript(modulePath);
}

}  // namespace layer
