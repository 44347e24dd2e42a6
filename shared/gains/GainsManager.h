#pragma once
#include "schema/GainsManager.h"
#include "screens/detours.h"
#include "shared/gains/Gains.h"

namespace layer::GainsManager {

// Shows what the player got, in the way that its type names: 0 is the popup. Sweeps call it with what they gave.
void showGains(const msg::GS2U_GetSthDialog& got);

// Where the player goes on at once. Equipment flies first and experience last, as only ten cells do.
void flyToBag(const Gains& gains);

// For the next reward that the player has already: leave when it arrives, back when its show ends.
void expectDuplicate(const WayBack& way);

}  // namespace layer::GainsManager
