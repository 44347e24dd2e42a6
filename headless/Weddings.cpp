/*
 * Answers questions about the wedding scene from a small state, which tests fill through
 * weddingScene(). SetWedding() stores a number there that IsCruising() later compares. Calls that
 * would change how the scene looks are noted as requests and do nothing else.
 */
#include "headless/Weddings.h"

#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/lookUp.h"
#include "core/str.h"
#include "headless/GameStates.h"
#include "headless/SceneObjects.h"
#include "host/GameSceneManager.h"
#include "host/Screens.h"
#include "host/Setup.h"

namespace layer {

using headless::leavePlace, headless::noteRequest;

namespace {

struct State {
  headless::WeddingScene palace;
  int64_t wedding = 0;
};
ModuleState<State> state;

}  // namespace

headless::WeddingScene& headless::weddingScene() { return state->palace; }

// The player's figure arrives in the next frame.
bool LocalPlayer::MoveToTrigger(int64_t kind) {
  leavePlace();
  noteRequest(str("MoveToTrigger ", kind));
  // The feature is called later, not from within this function, so the caller has its result
  // before the main menu reacts.
  ScriptCallHost::PostCallScriptFunction([kind] { callFeature("UITriggerManager.showInMainMenu", {kind}); });
  return true;
}

// The wedding parade goes through the palace.
bool GameSceneManager::IsCruising() {
  constexpr int64_t cruise = 2;
  // Both must hold: the wedding has reached 2, and the current map is the one that the setup
  // names.
  return state->wedding == cruise && mapId() == ScriptCallHost::GetGlobalSetupParam("Jiehun_04");
}
bool LocalPlayer::IsCruising() { return GameSceneManager::IsCruising(); }

// Gives 1 or 0. Id 0 is never found; while the partners are together, any other id is.
int64_t GameSceneManager::FindPlayer(int64_t playerId) { return playerId && !state->palace.partnersAreApart; }
std::optional<LocalPlayer::Place> GameSceneManager::FindNpc(int64_t npcId) {
  return valueAt(state->palace.npcs, npcId);
}
void GameSceneManager::AddClientBuff(int64_t playerId, int64_t buffId) {
  noteRequest(str("AddClientBuff ", playerId, " ", buffId));
}
void GameSceneManager::RemoveClientBuff(int64_t playerId, int64_t buffId) {
  noteRequest(str("RemoveClientBuff ", playerId, " ", buffId));
}
void GameSceneManager::SetLoversCode(int64_t groomId, int64_t brideId) {
  noteRequest(str("SetLoversCode ", groomId, " ", brideId));
}
// Of the four arguments only the third is kept, for IsCruising().
void GameSceneManager::SetWedding(std::string_view, std::string_view, int64_t now, int64_t) {
  state->wedding = now;
}

void BattleUIManager::SetSendInvitedRedPoint(bool shows) {
  noteRequest(str("SetSendInvitedRedPoint ", shows));
}
void BattleUIManager::HideBarrageUI() { noteRequest("HideBarrageUI"); }

}  // namespace layer
