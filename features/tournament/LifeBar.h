#pragma once
#include "host/BattleManager.h"
#include "host/Node.h"

namespace layer {

// Shows the share of hit points that a fighter has left; a full bar while the fighter isn't there yet.
inline void showLife(Node bar, const BattleManager::Fighter& fighter) {
  const double percent =
      fighter.mostLife > 0 ? std::clamp(100 * fighter.life / fighter.mostLife, 0.0, 100.0) : 100;
  bar.child("Fill").setFill(percent / 100);
  bar.child("Text").setText(str(int64_t(percent), '%'));
}

}  // namespace layer
