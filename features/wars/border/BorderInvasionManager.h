#pragma once
#include <cstdint>

#include "core/notBuilt.h"

namespace BorderInvasionManager {

inline bool FuncIsOpenAndInSeasonTime() { return notBuilt(); }
inline int64_t TheSeason() {  // from 1
  notBuilt();
  return 1;
}
// Its shops share the catalogue row of one.
inline int64_t CheckIsBattleAchievementShop(int64_t shopId) {
  notBuilt();
  return shopId;
}

}  // namespace BorderInvasionManager
