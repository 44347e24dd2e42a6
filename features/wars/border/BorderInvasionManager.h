#pragma once
#include <algorithm>
#include <cstdint>
#include <string>

#include "core/List.h"
#include "core/notBuilt.h"
#include "host/Callback.h"
#include "schema/BorderInvasionManager.h"
#include "shared/activities/OpenWindow.h"

// The servers of a group invade one another's borders, in seasons.
namespace BorderInvasionManager {

inline constexpr int64_t MapId = 2109001, treasureMapId = 2109002;

// Not one of the border's maps, from which the player can't go everywhere.
constexpr bool IsNormalID(int64_t map) {
  return map != MapId && map != treasureMapId && map != 2110135 && map != 2110136;
}

struct Season {
  int64_t number = 1, start = 0, end = 0, worldLevel = 1;
  int64_t last = 1;  // that has awards of its own

  int64_t ofAwards() const { return std::min(number, last); }
  bool holds(double time) const { return double(start) <= time && time <= double(end); }
};
inline const Season& season() {
  static const Season none;
  notBuilt();
  return none;
}
inline int64_t TheSeason() { return season().number; }  // others index with it: never below 1

inline bool FuncIsOpenAndInSeasonTime() { return notBuilt(); }

// What a season's points bring.
enum Points : int64_t { conquest = 1, honor };
struct Track {
  struct Step : BorderTrackRow {
    bool taken = false;
  };
  List<Step> steps = {};
  bool isTold = false, hasToken = false;
  int64_t earned = 0, bought = 0;

  int64_t total() const { return earned + bought; }
  int64_t top() const { return steps.empty() ? 0 : steps.back().threshold; }
};
inline const Track& track(Points /*points*/) {
  static const Track none;
  notBuilt();
  return none;
}

// Today's: 330 the battles, 332 collecting, 333 the treasure snatch.
inline List<OpenWindow::Hours> hours(int64_t /*functionId*/) { return notBuilt(); }

inline void MoveToBoss(int64_t /*server*/, double /*x*/, double /*z*/) {
  notBuilt();
}  // there, on its border
inline void OpenMainPanelByOutSide(int64_t /*tab*/ = 1, Callback<> /*back*/ = {}) { notBuilt(); }

inline std::string GetMilitaryRankName(int64_t /*rank*/) { return notBuilt(); }

// Each season has a shop of its own; they share the catalogue row of one.
inline int64_t GetCurrSeasonShopId() { return notBuilt(); }
inline int64_t CheckIsBattleAchievementShop(int64_t shopId) {
  notBuilt();
  return shopId;
}

}  // namespace BorderInvasionManager
