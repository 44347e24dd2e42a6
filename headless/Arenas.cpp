/*
 * Answers arena calls without an engine: killerName() reads the name that killPlayer() stored in
 * the shared fight, and the other calls just leave a line of text through noteRequest().
 */
#include "host/Arenas.h"

#include "core/str.h"
#include "headless/Battle.h"
#include "headless/GameStates.h"

namespace layer {

using headless::noteRequest;

void GameSceneManager::SetSpectator(Entity player, bool is) {
  noteRequest(str("SetSpectator ", player.code, " ", is));
}
std::string BattleManager::killerName() { return headless::fight().killer; }
void BattleUIManager::ShowRebornButton(bool shows) { noteRequest(str("ShowRebornButton ", shows)); }
void BattleUIManager::PlayAutoFightingEffect() { noteRequest("PlayAutoFightingEffect"); }
void LocalPlayer::ClearSkillCD() { noteRequest("ClearSkillCD"); }

}  // namespace layer
