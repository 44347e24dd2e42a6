#include "shared/activities/FirstDay.h"

#include "core/notBuilt.h"
#include "schema/FunctionFore.h"
#include "shared/activities/Schedule.h"

namespace DailyTaskManager {

static bool openedToday(int64_t /*functionId*/) { return notBuilt(); }

bool IsFistDayOpenFunction(int64_t functionId) {
  auto row = FunctionForeData.Get(key(functionId, 1));
  return !row || (row->FirstTime && openedToday(functionId));
}
bool FuncIsInOpenTime(int64_t functionId) {
  return IsFistDayOpenFunction(functionId) || CommonUI::GetDownTime(functionId) <= 0;
}

}  // namespace DailyTaskManager
