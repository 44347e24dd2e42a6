#include "config/Chains.h"
#include "config/MapAi.h"
#include "core/ModuleState.h"
#include "core/callFeature.h"
#include "core/timer.h"
#include "host/BattleManager.h"
#include "host/BattleUIManager.h"
#include "host/Dates.h"
#include "host/GameStates.h"
#include "host/Screens.h"

// Maps, and fights on them. What the engine would play there is over at once: the layer waits for its end.
namespace layer {

using ScriptCallHost::PostCallScriptFunction;

[[gnu::weak]] void GameSceneManager::ChangeMap(int64_t, int64_t mapId) {
  callFeature("FBManager.U2GS_RequestEnterMap", {mapId});
}
// Whoever is on another map by the next frame hears of no end: there it would belong to another fight.
static MapState<std::vector<Callback<>>> ends;
static void endSoon(Callback<> end) {
  ends->push_back(std::move(end));
  PostCallScriptFunction([] {
    for (const auto& end : std::exchange(*ends, {})) end();
  });
}
[[gnu::weak]] void GameSceneManager::CopyMapIsWin(bool, int64_t) {
  endSoon([] { callFeature("FBInfo.Settlement", {ScriptCallHost::GetCurrentSceneMapAI()}); });
}
[[gnu::weak]] void GameSceneManager::ActiveDatingAction(int64_t, int64_t action, int64_t) {
  endSoon([action] { callFeature("CPDateManager.DatingActionFinish", {action}); });
}
// The bone yard has a map of its own, on which the player builds.
[[gnu::weak]] void BattleUIManager::OpenWorldMap(bool builds) {
  if (builds && ScriptCallHost::GetCurrentSceneMapAI() == MapAi::boneYardTrial)
    ScriptCallHost::TryOpenUIScene(
        "GhostBuildPanel", Chains::boneyardScreens, "ui/DemonicHuntingPanel/GhostBuildPanel");
}

// What a fight has brought so far.
namespace {
struct Fight {
  double since = timer::time();
  int64_t gainedExp = 0, waves = 0;
};
MapState<Fight> fight;
}  // namespace
[[gnu::weak]] void GameSceneManager::SetTotalWave(int64_t count) { fight->waves = count; }
[[gnu::weak]] int64_t GameSceneManager::TotalWave() { return fight->waves; }
[[gnu::weak]] void BattleManager::SetTotalGainExp(int64_t exp) { fight->gainedExp = exp; }
[[gnu::weak]] int64_t BattleManager::TotalGainExp() { return fight->gainedExp; }
[[gnu::weak]] double BattleManager::TotalCountDown() { return timer::time() - fight->since; }

}  // namespace layer
