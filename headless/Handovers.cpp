#include "headless/Handovers.h"

#include "core/ModuleState.h"
#include "core/str.h"
#include "headless/Asked.h"
#include "host/GameSceneManager.h"

using headless::Asked;
using headless::asked;

namespace {
ModuleState<headless::Given> state;
}
headless::Given& headless::given() { return *state; }

// This host has no tasks and no map triggers of its own to report to these modules.
void HostTaskManager::SetScriptCallback(std::string_view) {}
void GameSceneManager::InitUITriggerManager(std::string_view) {}

std::optional<HostTaskManager::MainTask> HostTaskManager::GetMainTask() { return state->mainTask; }
void HostTaskManager::DealMainTask() { asked().push_back({Asked::mainTask, {}}); }

bool GameSceneManager::IsGuideScene() { return state->guideScene; }
void GameSceneManager::OpenSettlement() { asked().push_back({Asked::settlement, {}}); }
void GameSceneManager::ExitGame(int64_t reason) { asked().push_back({Asked::exitGame, str(reason)}); }
