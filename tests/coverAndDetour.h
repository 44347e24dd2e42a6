#pragma once
#include "screens/detours.h"

using namespace layer;

// Something covers all screens while it happens.
template <class F>
void unseen(F happens) {
  detours::cover(0);
  happens();
  detours::uncover();
}

// The player goes elsewhere, and comes back.
template <class F>
void onADetour(F happens) {
  const WayBack way = leavingAll({[] {}, [] {}});
  way.leave();
  happens();
  way.back();
}
