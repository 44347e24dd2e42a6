#pragma once
#include "host/Callback.h"

namespace layer {

// Runs the `leave` of a WayBack whose `back` nobody will call: it closes the screen instead of hiding it, and
// other screens stay. On a way from leavingAll() all screens that show close.
void leaveForGood(const Callback<>& leave);

}  // namespace layer
