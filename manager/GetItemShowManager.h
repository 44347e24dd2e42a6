#pragma once
#include "core/notBuilt.h"
#include "host/Callback.h"

namespace GetItemShowManager {

// For the next reward that the player has already: leave when it arrives, back when its show ends.
inline void SetCallback(Callback<> /*leave*/, Callback<> /*back*/) { notBuilt(); }

}  // namespace GetItemShowManager
