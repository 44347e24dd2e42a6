/*
 * Asks for the wheels once the player's values have settled, if their gate is open, and again
 * after a full update of the switches.
 */
#include "core/Hears.h"
#include "features/wheels/RotaryManagerPrivate.h"
#include "shared/activities/BenefitManager.h"
#include "shared/player/VariantDataSetInfo.h"

namespace layer {

static const Hears login{VariantDataSetInfo::settled, [] {
                           if (RotaryManager::gate.isOpen()) RotaryManager::askWheels();
                         }};
// All switches were told anew.
static const Hears switches{BenefitManager::changed, [](const Value& one) {
                              // A value means a single switch, which asks for nothing.
                              if (one.empty()) RotaryManager::askWheels();
                            }};

}  // namespace layer
