#pragma once
#include <cstdint>

#include "core/notBuilt.h"
#include "host/Callback.h"
#include "host/UIScene.h"

// The ways to places on other maps.
namespace FindWayManager {

// To a player, or else a point, or an object that transfers the player.
struct Way {
  int64_t mapId = 0;
  double x = 0, z = 0;
  int64_t userId = 0, transId = 0;
  Callback<> arrived = {};  // on the map, in place of all these
  Callback<> finish = {};   // at the point
};
inline void TransAndGotoPosition(const Way&, bool /*atOnce*/ = false) { notBuilt(); }  // else asks first
inline void expect(const Way&) { notBuilt(); }  // goes on from the map's entrance once the player is there
inline void Clear() { notBuilt(); }             // goes nowhere any more
inline void ClearInfo() { notBuilt(); }         // stops walking

// While the player is on the way to a point.
inline Node AddGuideArrow(UIScene /*screen*/, Node /*anchor*/, int64_t /*depth*/ = 0) { return notBuilt(); }

}  // namespace FindWayManager
