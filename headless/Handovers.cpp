#include "host/GameSceneManager.h"
#include "host/HostTaskManager.h"
#include "host/VFXManager.h"

// This host has no tasks, map triggers or effects of its own to report to these modules.
void HostTaskManager::SetScriptCallback(std::string_view) {}
void GameSceneManager::InitUITriggerManager(std::string_view) {}
void VFXManager::SetScriptCallback(std::string_view) {}
