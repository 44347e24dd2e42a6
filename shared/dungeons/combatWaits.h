#pragma once
#include "core/Subscription.h"
#include "host/GameSceneManager.h"

namespace layer {

// Nobody fights until it ends, as before a start. A screen that begins one keeps it in a member: it ends with the
// screen, and disable() ends it unless something only covers that.
[[nodiscard]] inline Subscription combatWaits() {
  GameSceneManager::SetCombatWait(true);
  return Subscription([] { GameSceneManager::SetCombatWait(false); });
}

}  // namespace layer
