/*
 * Hands the new level on to AccomplishmentManager, as a whole number, whenever vipRisen is raised.
 */
#include "core/Hears.h"
#include "features/achievements/AccomplishmentManager.h"
#include "features/player/VariantDataSetInfo.h"

static const Hears vip{VariantDataSetInfo::vipRisen, [](const Value& level) {
                         AccomplishmentManager::AccomplishmentGetShow(level.whole());
                       }};
