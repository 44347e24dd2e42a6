#pragma once
#include <cstdint>

#include "core/notBuilt.h"

namespace BorderInvasionManager {

inline bool FuncIsOpenAndInSeasonTime() { return notBuilt(); }
// Its shops share the catalogue row of one.
inline int64_t CheckIsBattleAchievementShop(int64_t shopId) {
  notBuilt();
  return shopId;
}

}  // namespace BorderInvasionManager
