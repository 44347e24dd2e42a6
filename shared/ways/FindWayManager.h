#pragma once
#include <cstdint>

#include "host/Callback.h"
#include "host/UIScene.h"
#include "screens/detours.h"

// The ways to places on any map.
namespace layer::FindWayManager {

// To a player, or else a point, or an object such as a gate.
struct Way {
  int64_t mapId = 0;
  double x = 0, z = 0;
  int64_t userId = 0, gateObjectId = 0;
  Callback<> arrived = {};  // on the map, in place of all these
  Callback<> finish = {};   // at the point
  WayBack around = {};      // leaves the caller's screen once the player goes; back for who isn't let in
};
void travelTo(const Way& way,
              bool atOnce = false);      // else asks first, if it leads to another map
void continueOnArrival(const Way& way);  // goes on from the map's entrance once the player is there
bool resumeWay();                        // a map has loaded: whether the way goes on there
void forget(int64_t mapId);              // doesn't go on there any more
void clear();                            // goes nowhere any more: that ends each WayState
void clearHere();    // the same after a refusal: on another map they may be on a newer way
void stopGuiding();  // no screen points the way any more

// While the player is on the way to a point. It shows before the screens of that chain; 0 is the screen's
// own.
Node addGuideArrow(UIScene screen, Node anchor, int64_t chain = 0);

}  // namespace layer::FindWayManager
