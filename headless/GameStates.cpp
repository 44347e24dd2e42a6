/*
 * Runs the game states of the headless host and answers the layer's scene calls. LoadScene() only
 * records the target map and posts finishLoading(), which posts itself again until the map's time
 * has passed, then fills in scene() and enters the city or the battle state. enterState() releases
 * the old module before it loads the next and runs its steps. Much of the rest just writes down
 * what the layer asks, through noteRequest(). BackToLogin() posts its work as well and zeroes the
 * loading map, so that a finishLoading() still waiting ends without effect.
 */
#include "headless/GameStates.h"

#include "config/Chains.h"
#include "config/MapAi.h"
#include "config/nameOfMap.h"
#include "core/HandlerList.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/StoredCall.h"
#include "core/elsewhere.h"
#include "core/str.h"
#include "core/timer.h"
#include "headless/Battle.h"
#include "headless/Buffs.h"
#include "headless/EngineFlaws.h"
#include "headless/Equipment.h"
#include "headless/Frame.h"
#include "headless/MapTriggers.h"
#include "headless/Networker.h"
#include "headless/SceneObjects.h"
#include "headless/Screens.h"
#include "headless/Tasks.h"
#include "headless/keepLatest.h"
#include "host/GameSceneManager.h"
#include "host/GameStates.h"
#include "host/LocalPlayer.h"
#include "host/Networker.h"
#include "host/Notices.h"
#include "host/Screens.h"
#include "host/Texts.h"
#include "host/Tip.h"

namespace layer {
namespace headless {
namespace {

struct State {
  // This is a view and owns nothing; enterState() gets string literals, which outlive it.
  std::string_view running;  // path of its module
  int64_t loading = 0;       // the map that is loading; 0: none
  double loaded = 0;         // when that has loaded, as elapsed() counts
  bool isCovered = false;    // the loading screen covers the game
  bool loadingGuide = false;
  bool loggedIn = false;
  Scene scene;
};
ModuleState<State> state;

// A state defines only the steps that it needs.
void runStep(std::string_view step) {
  // "gamestate/LoginState" becomes "LoginState", so the step "init" calls "LoginState.init".
  // Without a slash, find() gives npos, npos + 1 is 0, and the whole name stays.
  std::string_view name = state->running.substr(state->running.find('/') + 1);
  guarded([&] { callIfThere(str(name, ".", step)); });
}

void enterState(std::string_view module) {
  // The old module's release comes first, while running still names it, because runStep() builds
  // the function's name from that.
  if (!state->running.empty()) runStep("release");
  leaveScene();
  state->running = module;
  LoadScript(module);
  for (auto step : {"init_script", "init", "start"}) runStep(step);
}

// The map that teaches the game has nothing to show without an engine, so the player leaves it soon. Nothing
// else leads out of it, so this tries again if the server refuses.
void leaveGuide() {
  constexpr double pause = 3;
  // Checked at each try: by the time the delay ends, the player may have left the guide or another
  // map may be loading.
  if (state->scene.guide && !state->loading)
    message::followPress([] { callFeature("FBManager.U2GS_RequestEnterMap"); }, {.otherwise = [] {
                           timer::delay(pause, leaveGuide, "leaveGuide");
                         }});
}

void finishLoading() {
  // Several calls may be waiting if LoadScene() ran twice. The first one to finish sets loading to
  // 0, and the others stop here.
  if (!state->loading) return;
  if (elapsed() < state->loaded) return ScriptCallHost::PostCallScriptFunction(finishLoading);
  // Must come before mapId changes below. Loading the map where the player already is, as after a
  // lost connection, differs in nothing here and so keeps the fight.
  if (state->scene.mapId != state->loading) startFight();
  // Takes the new map and clears loading in one step; from here on scene() tells of the new map,
  // which the state's own steps below may ask for.
  state->scene.mapId = std::exchange(state->loading, 0);
  state->scene.guide = state->loadingGuide;
  state->scene.demonSquareGuide = state->scene.mapId == 2910002;
  state->scene.battlefieldGuide = state->scene.mapId == 2910003;
  walkOn();  // the figure no longer stands at a place of the old map
  const bool inCity = ScriptCallHost::GetCurrentSceneMapAI() == MapAi::mainCity;
  enterState(inCity ? "gamestate/MainCityState" : "gamestate/BattleSceneState");
  state->isCovered = false;
  if (!inCity) {  // the host's own screen over a fight; once it is there, features add buttons to it
    // The screen may fail to open. Then there is no exit button to set up, but the features are
    // still told below.
    UIScene battle = ScriptCallHost::TryOpenUIScene("BattleBasePanel", Chains::behindMainMenu);
    if (battle) {
      Node exit = battle.child("Panel/BaseButton/Exit");
      exit.setText(ScriptCallHost::phrase("exit"));
      exit.onPress([] {  // asks the player first if the assistant is playing
        const Value leave = asValue([] { callFeature("FBManager.U2GS_RequestEnterMap"); });
        callFeature("AiFridayMgr.ConfirmHost", {"BattleBasePanel", leave});
      });
    }
    ScriptCallHost::PostCallScriptFunction([] { callFeature("HostInfoToScript.OnBattleUIInited"); }, 2);
  }
  showBuffButton();
  callFeature("FourSeaEscortManager.CheckIfAutoGoEscort");
  callFeature("GuideManager.CheckGuideByMapId", {state->scene.mapId});
  // Posted, so the first request to leave goes out after this function has ended.
  if (state->scene.guide) ScriptCallHost::PostCallScriptFunction(leaveGuide);
}

}  // namespace

void start() {
  startLayer();
  enterState("gamestate/LoginState");
}
void loseConnection() {
  net::reconnect();
  state->scene.reconnected = true;
}
std::string_view gameState() { return state->running; }
Scene& scene() { return state->scene; }
std::string placeName() { return nameOfMap(state->scene.mapId); }
void noteRequest(std::string request) { keepLatest(state->scene.hostRequests, std::move(request)); }

}  // namespace headless

using headless::noteRequest;
using headless::startAt;
using headless::state;

void GameStates::LoggedIn() {
  // A second login without BackToLogin() in between finds the flag set and doesn't run the init
  // functions again.
  if (std::exchange(state->loggedIn, true)) return;
  for (auto binding :
       {"MsgManager.initGlobalMsg", "FBManager.FBInit", "PropertiesManager.initmsg",
        "BattlePropertiesManager.init"})
    callFeature(binding);
}

void GameStates::BackToLogin() {
  // Posted, so the caller's own code has ended before its module is released and the state under
  // it is cleared.
  ScriptCallHost::PostCallScriptFunction([] {
    if (std::exchange(state->loggedIn, false)) {
      callFeature("MsgManager.releaseGlobalMsg");
      callFeature("FBManager.SwitchAccount");
    }
    headless::net::leaveGameServer();
    state->loading = 0;
    state->isCovered = false;
    // A new Scene replaces the old one, so mapId is 0 and the flags are false again. Only the
    // requests survive: they are moved into the new Scene before it is assigned.
    state->scene = {.hostRequests = std::move(state->scene.hostRequests)};
    headless::tasks() = {};
    headless::equipment().worn.clear();
    headless::clearBuffs();
    // Comes last, so that the login's steps start with the tasks, equipment, buffs and scene
    // already cleared.
    headless::enterState("gamestate/LoginState");
  });
}

void GameSceneManager::LoadScene(int64_t mapId, bool guide, double x, double y) {
  // Neither the first map after the login, when mapId is 0, nor a reload of the same map counts as
  // leaving a place.
  if (state->scene.mapId && state->scene.mapId != mapId) headless::leavePlace();
  startAt({x, y});
  state->loading = mapId;
  // With mapSeconds of 2 and a clock at 10, finishLoading() waits until elapsed() reaches 12. With
  // 0 its first call goes through, and the loading screen never covers the game.
  state->loaded = headless::elapsed() + headless::engineFlaws.mapSeconds;
  state->isCovered = headless::engineFlaws.mapSeconds > 0;
  state->loadingGuide = guide;
  ScriptCallHost::PostCallScriptFunction(headless::finishLoading);
}
int64_t GameSceneManager::mapId() { return state->scene.mapId; }
// Tells whether the loading screen covers the game, not whether a map is pending: with mapSeconds
// of 0 this is false even before finishLoading() has run.
bool GameSceneManager::IsLoading() { return state->isCovered; }
bool GameSceneManager::IsGuideScene() { return state->scene.guide; }
bool GameSceneManager::IsDemonSquareGuid() { return state->scene.demonSquareGuide; }
bool GameSceneManager::IsBattleFieldGuide() { return state->scene.battlefieldGuide; }
bool GameSceneManager::isLocalMode() { return state->scene.local; }
// The position is ignored; only the line is written down.
void GameSceneManager::EnterMapResult(double, double, int64_t line) {
  noteRequest(str("EnterMapResult ", line));
}
void GameSceneManager::LoadStormDCStatue() { noteRequest("LoadStormDCStatue"); }

void GameSceneManager::CloseBattleUI() { noteRequest("CloseBattleUI"); }
void GameSceneManager::SceneGamePlayEnd() { noteRequest("SceneGamePlayEnd"); }
void GameSceneManager::OpenTheChest(bool won) { noteRequest(str("OpenTheChest ", won)); }
static MapState<bool> endPlays;  // of a fight; whoever leaves doesn't see the rest
void GameSceneManager::CopyMapIsWin(bool won, int64_t settleType) {
  noteRequest(str("CopyMapIsWin ", won, " ", settleType));
  constexpr double endSequence = 3;
  *endPlays = true;
  // The flag is taken back by whichever timer fires first, so two calls within the three seconds
  // lead to one settlement.
  timer::delay(endSequence, [] {
    if (std::exchange(*endPlays, false))
      callFeature("FBInfo.Settlement", {ScriptCallHost::GetCurrentSceneMapAI()});
  });
}
void GameSceneManager::SetHeartBeatOutTime() {
  noteRequest("SetHeartBeatOutTime");
  headless::loseConnection();
}
// True from loseConnection() until HeartResume() or a return to the login.
bool Networker::NetIsConnection() { return state->scene.reconnected; }
void Networker::HeartResume() {
  noteRequest("HeartResume");
  // Cleared before the feature is called, so that NetIsConnection() already answers false to it.
  state->scene.reconnected = false;
  callFeature("GameBattleManager.OnHeartResume");
}

void GameSceneManager::SetBaseProp(Entity entity, std::string_view attribute, int64_t value) {
  noteRequest(str(attribute, " ", value, " of ", entity.code));
}
void GameSceneManager::CheckEntity(Entity entity) { noteRequest(str("CheckEntity ", entity.code)); }
void GameSceneManager::EnableHUD(Entity entity, bool shows) {
  noteRequest(str("EnableHUD ", entity.code, " ", shows));
}
void GameSceneManager::SetDropOwner(int64_t playerId) { noteRequest(str("SetDropOwner ", playerId)); }
// Writes down how many properties were asked for, not which: "12 battle properties of 7".
void GameSceneManager::RequestBattleProp(const BattleProps& props, int64_t id) {
  noteRequest(str(props.size(), " battle properties of ", id));
}
void GameSceneManager::isWorldServerState(bool joined) { noteRequest(str("isWorldServerState ", joined)); }
void GameSceneManager::SetServerState(int64_t stage) { noteRequest(str("SetServerState ", stage)); }
void GameSceneManager::SetCombatWait(bool waits) { noteRequest(str("SetCombatWait ", waits)); }
void LocalPlayer::SetAIControl(bool on) { noteRequest(str("SetAIControl ", on)); }
bool LocalPlayer::isTransformed() { return state->scene.transformed; }
bool LocalPlayer::isFighting() { return state->scene.fighting; }
void LocalPlayer::UnloadFollowObject() { noteRequest("UnloadFollowObject"); }
void GameSceneManager::ReleaseLocalState() { noteRequest("ReleaseLocalState"); }
void GameSceneManager::SetControllerAIControl(int64_t kind) {
  noteRequest(str("SetControllerAIControl ", kind));
}
void GameSceneManager::PlayDatingCinematic() { noteRequest("PlayDatingCinematic"); }
// Nothing plays, so the end is reported at once, before this call returns. Callers must have set
// up whatever their callback needs.
void ScriptCallHost::PlayCinematic(std::string_view name, Callback<> end) {
  noteRequest(str("PlayCinematic ", name));
  end();
}
void ScriptCallHost::PlayCinematicIn(std::string_view scene, std::string_view name, Callback<> end) {
  noteRequest(str("PlayCinematicIn ", scene, ' ', name));
  end();
}
void GameSceneManager::KingOfDragonCityCreatTeleport() { noteRequest("KingOfDragonCityCreatTeleport"); }
void GameSceneManager::ShowTextTips(std::string_view text, double) { ScriptCallHost::ShowFloatText(text); }
void GameSceneManager::LocalDeadPanelToggleSet(bool on) { noteRequest(str("LocalDeadPanelToggleSet ", on)); }
void GameSceneManager::OpenSettlement() { noteRequest("OpenSettlement"); }

void Tip::CheckState(TipDefine hint) { noteRequest(str("CheckState ", hint)); }

}  // namespace layer
