/*
 * Calls RequestAllActiveInfo() whenever VariantDataSetInfo::settled is heard, through a static
 * listener.
 */
#include "core/Hears.h"
#include "features/player/VariantDataSetInfo.h"
#include "features/promotions/PromotionCenterManager.h"

static const Hears login{VariantDataSetInfo::settled, [] { PromotionCenterManager::RequestAllActiveInfo(); }};
