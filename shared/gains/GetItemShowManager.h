#pragma once
#include "schema/GetItemShowManager.h"
#include "screens/detours.h"

namespace GetItemShowManager {

// Shows what the player got, in the way that its type names: 0 is the popup. Sweeps call it with what they gave.
void Recv_GS2U_GetSthDialog(const msg::GS2U_GetSthDialog& got);

// For the next reward that the player has already: leave when it arrives, back when its show ends.
void SetCallback(const WayBack& way);

}  // namespace GetItemShowManager
