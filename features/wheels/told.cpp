#include "core/Hears.h"
#include "features/guides/GuideManager.h"
#include "features/player/VariantDataSetInfo.h"
#include "features/wheels/RotaryManager.h"
#include "shared/activities/BenefitManager.h"

static const Hears login{VariantDataSetInfo::settled, [] {
                           if (BenefitManager::ActivityIsOpen(27) && !GuideManager::IsLock(87))
                             RotaryManager::RequestLookRoulette();
                         }};
