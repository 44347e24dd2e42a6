#include "core/Hears.h"
#include "features/wheels/RotaryManagerPrivate.h"
#include "shared/activities/BenefitManager.h"
#include "shared/player/VariantDataSetInfo.h"

static const Hears login{VariantDataSetInfo::settled, [] {
                           if (RotaryManager::gate.isOpen()) RotaryManager::RequestLookRoulette();
                         }};
// All switches were told anew. The player may come to the wheels later on.
static const Hears switches{BenefitManager::changed, [](const Value& one) {
                              if (one.empty() && BenefitManager::ActivityIsOpen(RotaryManager::gate.switchId))
                                RotaryManager::RequestLookRoulette();
                            }};
