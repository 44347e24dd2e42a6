#pragma once
#include <cstdint>

#include "host/Callback.h"
#include "host/UIScene.h"
#include "screens/detours.h"

// Leads the player to a place on any map.
namespace layer::FindWayManager {

// The way to a player, to a point, or to an object such as a gate: the first of these that is set.
struct Way {
  int64_t mapId = 0;
  double x = 0, z = 0;
  int64_t userId = 0, gateObjectId = 0;
  Callback<> arrived = {};  // if none of these is set: runs on the map
  Callback<> finish = {};   // runs at the point
  WayBack around = {};      // leave runs when the player sets out, back if they aren't let in
};
// Before a way to another map the player is asked, unless atOnce is set.
void travelTo(const Way& way, bool atOnce = false);
void continueOnArrival(const Way& way);  // the caller leads the player to the map, where the way goes on
bool resumeWay();                        // called once a map has loaded; true: the way goes on there
void forget(int64_t mapId);              // ends the way if it leads to this map
void clear();                            // the player goes nowhere any more, which ends each WayState
void clearHere();    // the same after a refusal, unless the player is elsewhere by now, maybe on a newer way
void stopGuiding();  // no screen gets an arrow any more

// Adds an arrow to the anchor if the player is on the way to a point on another map. It shows in front of the
// screens of that chain; 0: of the screen's own.
Node addGuideArrow(UIScene screen, Node anchor, int64_t chain = 0);

}  // namespace layer::FindWayManager
