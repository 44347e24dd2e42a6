/*
 * Calls askForActivities() whenever VariantDataSetInfo::settled is heard, through a static
 * listener.
 */
#include "core/Hears.h"
#include "features/promotions/PromotionCenterManager.h"
#include "shared/player/VariantDataSetInfo.h"

namespace layer {

static const Hears login{VariantDataSetInfo::settled, [] { PromotionCenterManager::askForActivities(); }};

}  // namespace layer
