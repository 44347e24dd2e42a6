#pragma once
#include "screens/detours.h"

// Something covers all screens while it happens.
template <class F>
void unseen(F happens) {
  detours::cover(0);
  happens();
  detours::uncover();
}
