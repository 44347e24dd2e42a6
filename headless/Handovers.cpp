#include "host/GameSceneManager.h"
#include "host/HostTaskManager.h"

// This host has no tasks and no map triggers of its own to report to these modules.
void HostTaskManager::SetScriptCallback(std::string_view) {}
void GameSceneManager::InitUITriggerManager(std::string_view) {}
