/*
 * Requests the wheels once the player's values have settled, provided that their gate is open.
 */
#include "core/Hears.h"
#include "features/player/VariantDataSetInfo.h"
#include "features/wheels/RotaryManager.h"
#include "screens/gates.h"

static const Hears login{VariantDataSetInfo::settled, [] {
                           if (Gate{87, 27}.isOpen()) RotaryManager::RequestLookRoulette();
                         }};
