/*
 * Reloads the day's tasks after an unlock or a level-up, and the calendar after a new day. Variant
 * 5 of the world set touches both, so it reloads both.
 */
#include "features/daily/DailyTaskManager.h"

#include "core/Hears.h"
#include "features/guides/GuideManager.h"
#include "features/player/HearsVariants.h"
#include "features/player/PlayerInfo.h"
#include "features/player/VariantDataSetInfo.h"

namespace DailyTaskManager {

static const Hears opened{GuideManager::opened, [] { InitTaskData(); }};
static const Hears level{PlayerInfo::levelled, [] { InitTaskData(); }};
// Only the new day passes true, which asks for a reset.
static const Hears day{VariantDataSetInfo::dayTold, [] { InitCalendarData(true); }};
static const HearsVariants worldServer{Variant_Type_World, 5, [] {
                                         InitTaskData(true);
                                         InitCalendarData();
                                       }};

}  // namespace DailyTaskManager
