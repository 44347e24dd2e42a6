#include "host/Arenas.h"

#include "core/str.h"
#include "headless/Battle.h"
#include "headless/GameStates.h"

namespace layer {

using headless::ask;

void GameSceneManager::SetSpectator(Entity player, bool is) {
  ask(str("SetSpectator ", player.code, " ", is));
}
std::string BattleManager::killerName() { return headless::fight().killer; }
void BattleUIManager::ShowRebornButton(bool shows) { ask(str("ShowRebornButton ", shows)); }
void BattleUIManager::PlayAutoFightingEffect() { ask("PlayAutoFightingEffect"); }
void LocalPlayer::ClearSkillCD() { ask("ClearSkillCD"); }

}  // namespace layer
