#include "core/Module.h"
#include "host/GameSceneManager.h"
#include "host/HostTaskManager.h"
#include "host/VFXManager.h"

// The host runs these modules and reports to them; of effects, which nobody sees here, it reports nothing.
void HostTaskManager::SetScriptCallback(std::string_view modulePath) { LoadScript(modulePath); }
void GameSceneManager::InitUITriggerManager(std::string_view modulePath) { LoadScript(modulePath); }
void VFXManager::SetScriptCallback(std::string_view) {}
