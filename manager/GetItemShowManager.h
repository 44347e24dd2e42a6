#pragma once
#include "core/notBuilt.h"
#include "host/Callback.h"
#include "schema/GetItemShowManager.h"

namespace GetItemShowManager {

// Shows what the player got. Type 0 is the popup; sweeps call it with what they gave.
inline void Recv_GS2U_GetSthDialog(const msg::GS2U_GetSthDialog&) { notBuilt(); }

// For the next reward that the player has already: leave when it arrives, back when its show ends.
inline void SetCallback(Callback<> /*leave*/, Callback<> /*back*/) { notBuilt(); }

}  // namespace GetItemShowManager
