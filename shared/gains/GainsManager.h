#pragma once
#include "schema/GainsManager.h"
#include "screens/detours.h"
#include "shared/gains/Gains.h"

namespace layer::GainsManager {

// Shows what the player got. Its m_type tells how (`Way` in the source); 0: in a popup. Sweeps call it with
// what they gave.
void showGains(const msg::GS2U_GetSthDialog& got);

// For screens on which the player goes on at once: the gains fly into the bag. Equipment comes first and
// experience last, as only the first ten fly.
void flyToBag(const Gains& gains);

// Called before an item is used that gives something the player already owns. `leave` runs when the server
// tells what it gave instead, and `back` once the card that shows this has closed.
void expectDuplicate(const WayBack& way);

}  // namespace layer::GainsManager
