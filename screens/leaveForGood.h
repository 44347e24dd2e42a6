#pragma once
#include "host/Callback.h"

namespace layer {

// For the leave of a way whose back nobody will call: the screen closes, and others stay.
void leaveForGood(const Callback<>& leave);

}  // namespace layer
