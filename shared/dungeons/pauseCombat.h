#pragma once
#include "core/Subscription.h"
#include "host/GameSceneManager.h"

namespace layer {

// Keeps everybody on the map from fighting until the Subscription ends, such as while a start is announced. A
// screen keeps it in a member: it ends with the screen at the latest.
[[nodiscard]] inline Subscription pauseCombat() {
  GameSceneManager::SetCombatWait(true);
  return Subscription([] { GameSceneManager::SetCombatWait(false); });
}

}  // namespace layer
