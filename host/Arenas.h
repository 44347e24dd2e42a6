#pragma once
#include <string>

#include "host/GameSceneManager.h"

namespace layer {

// For maps on which players fight each other.
namespace GameSceneManager {

// A player who only looks on: no name above the head, and no followers.
void SetSpectator(Entity player, bool is);

}  // namespace GameSceneManager

namespace BattleManager {

std::string killerName();  // who struck the player down last

}  // namespace BattleManager

namespace BattleUIManager {

void ShowRebornButton(bool shows);  // the button by which the player revives at once
void PlayAutoFightingEffect();      // tells the player that their figure fights by itself

}  // namespace BattleUIManager

namespace LocalPlayer {

void ClearSkillCD();  // each skill may be used at once

}  // namespace LocalPlayer
}  // namespace layer
