#include "core/Hears.h"
#include "features/promotions/PromotionCenterManager.h"
#include "shared/player/VariantDataSetInfo.h"

static const Hears login{VariantDataSetInfo::settled, [] { PromotionCenterManager::RequestAllActiveInfo(); }};
