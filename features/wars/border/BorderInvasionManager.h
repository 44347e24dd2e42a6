#pragma once
#include <cstdint>
#include <string>

#include "core/notBuilt.h"

namespace BorderInvasionManager {

// Not one of the border's maps, from which the player can't go everywhere.
constexpr bool IsNormalID(int64_t map) {
  return map != 2109001 && map != 2109002 && map != 2110135 && map != 2110136;
}

inline bool FuncIsOpenAndInSeasonTime() { return notBuilt(); }
inline int64_t TheSeason() {  // from 1
  notBuilt();
  return 1;
}
inline int64_t GetCurrSeasonShopId() { return notBuilt(); }
inline std::string GetMilitaryRankName(int64_t /*rank*/) { return notBuilt(); }
// Its shops share the catalogue row of one.
inline int64_t CheckIsBattleAchievementShop(int64_t shopId) {
  notBuilt();
  return shopId;
}

}  // namespace BorderInvasionManager
