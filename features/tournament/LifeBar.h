#pragma once
#include "host/BattleManager.h"
#include "host/Node.h"

// How much of their hit points a fighter has left. Nobody is shown as unharmed.
inline void showLife(Node bar, const BattleManager::Fighter& fighter) {
  const double part = fighter.mostLife > 0 ? std::clamp(fighter.life / fighter.mostLife, 0.0, 1.0) : 1;
  bar.child("Fill").setFill(part);
  bar.child("Text").setText(str(int64_t(part * 100), '%'));
}
