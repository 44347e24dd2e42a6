#pragma once
#include "screens/detours.h"

using namespace layer;

// Runs `happens` while something covers all screens.
template <class F>
void unseen(F happens) {
  detours::cover(0);
  happens();
  detours::uncover();
}

// Runs `happens` while the player is on a detour.
template <class F>
void onADetour(F happens) {
  const WayBack way = leavingAll({[] {}, [] {}});
  way.leave();
  happens();
  way.back();
}
