#pragma once
#include <string>

#include "host/GameSceneManager.h"

namespace layer {

// What players who fight each other ask of the host.
namespace GameSceneManager {

void SetSpectator(Entity player, bool is);  // shows without their head display and followers

}  // namespace GameSceneManager

namespace BattleManager {

std::string killerName();  // of whoever struck the player down last

}  // namespace BattleManager

namespace BattleUIManager {

void ShowRebornButton(bool shows);  // by which the player rises at once
void PlayAutoFightingEffect();      // the player's figure is led by the game

}  // namespace BattleUIManager

namespace LocalPlayer {

void ClearSkillCD();  // each skill may be used at once

}  // namespace LocalPlayer
}  // namespace layer
