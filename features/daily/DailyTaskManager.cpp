#include "features/daily/DailyTaskManager.h"

#include "core/Hears.h"
#include "features/daily/RetrieveResourcesManager.h"
#include "features/guides/GuideManager.h"
#include "features/guild/contest/GuildContendHegemonyManager.h"
#include "features/player/HearsVariants.h"
#include "features/player/PlayerInfo.h"
#include "features/player/VariantDataSetInfo.h"
#include "features/wars/city/KingOfDragonCityManager.h"
#include "schema/FunctionFore.h"
#include "shared/activities/Schedule.h"

namespace DailyTaskManager {
namespace {

constexpr int64_t guildContest = 189, cityWar = 283;
constexpr int64_t givingWay[] = {78, 95, 101, 105, 186, guildContest};

bool clashes(int64_t other, const List<int64_t>& itsWeekdays, int64_t weekday, int64_t start, int64_t end) {
  auto row = FunctionForeData.Get(key(other, 1));
  if (!row || !contains(itsWeekdays, weekday)) return false;
  return (row->TimeStart < end && start < row->TimeEnd) || (start <= row->TimeStart && row->TimeEnd <= end);
}

}  // namespace

bool CheckActivityNoConfilict(int64_t activityId, int64_t weekday, int64_t start, int64_t end) {
  if (!contains(givingWay, activityId)) return true;
  if (clashes(cityWar, KingOfDragonCityManager::GetOpenWeeks(), weekday, start, end)) return false;
  return activityId == guildContest ||
         !clashes(guildContest, GuildContendHegemonyManager::GetOpenWeeks(), weekday, start, end);
}

static const Hears opened{
    GuideManager::opened, [](const Value& function) { RefreshStateByOpenID(function.whole()); }};
static const Hears level{PlayerInfo::levelled, [] { InitTaskData(); }};

static const Hears day{VariantDataSetInfo::dayTold, [] { InitCalendarData(true); }};
static const Hears worldLevel{
    VariantDataSetInfo::worldLevelChanged, RetrieveResourcesManager::RefreshRecoveryAwardData};
static const HearsVariants worldServer{Variant_Type_World, 5, [] {
                                         InitTaskData(true);
                                         InitCalendarData();
                                       }};

}  // namespace DailyTaskManager
