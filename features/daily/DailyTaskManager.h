#pragma once
#include <array>
#include <cstdint>
#include <string>

#include "core/notBuilt.h"
#include "host/Callback.h"
#include "schema/DailyTaskManager.h"
#include "schema/FunctionFore.h"
#include "shared/activities/Clash.h"
#include "shared/activities/FirstDay.h"

// What there is to do each day: dungeons, timed events, chores. Asking raises no event.
namespace DailyTaskManager {

enum TaskStateDef : int64_t { UpOpen = 1, UnTime, Goto, Complete, Purchase, Continue, Finish, UnView };
struct Activity {
  Found<DailyActivityNewRow> row = {};  // none: UnView
  TaskStateDef state = UnView;
  int64_t progress = 0, bought = 0;
  bool taken = false, red = false;
};
inline Activity activity(int64_t /*id*/) { return notBuilt(); }
inline List<int64_t> shown(int64_t /*type*/) { return notBuilt(); }  // in the order of the last sort()
inline void sort() { notBuilt(); }            // as the screen comes up, or who may see what has changed
inline int64_t type() { return notBuilt(); }  // that the screen shows
inline void show(int64_t /*type*/) { notBuilt(); }

inline void Go(const DailyActivityNewRow& /*row*/) { notBuilt(); }  // jump 103 may become 271, and so on
inline void AddTaskDegree(int64_t /*id*/) { notBuilt(); }           // buys attempts
inline void U2GS_DailyTaskComplete(int64_t /*id*/) { notBuilt(); }
// Hears refusals too.
inline void SendOneKeyGetTaskAward(const Callback<const msg::GS2U_DailyTaskCompleteRet&>& /*answer*/) {
  notBuilt();
}
inline int64_t GetTaskIdByOpenaction(int64_t /*functionId*/) { return notBuilt(); }  // 0: none
// When an activity of the daily list is open, as it reads there.
inline std::string ReturnOpenTimeStr(int64_t /*id*/, bool /*withEnds*/ = false) { return notBuilt(); }

inline void InitTaskData(bool /*refresh*/ = false) { notBuilt(); }  // sorts, and has the screens redrawn
inline void InitCalendarData(bool /*reset*/ = false) {
  notBuilt();
}  // the week has changed: has them redrawn

struct CalendarEntry {
  Found<FunctionForeRow> row = {};
  int64_t start = 0, end = 0;  // its own, or those of the ladder's peak
  enum Mark { none, next, running } mark = none;
};
inline List<CalendarEntry> calendar(int64_t /*weekday*/) { return notBuilt(); }

struct Tier {  // of activity points
  int64_t id = 0, points = 0;
  std::array<bool, 2> taken = {};  // the normal reward, and the one for a recharge
};
inline List<Tier> tiers() { return notBuilt(); }  // the last one is the recharge tier
inline int64_t ReturnActiveCount() { return notBuilt(); }
inline bool rechargeView() {
  return notBuilt();
}  // the VIP level or the level for recharge rewards is reached
inline void U2GS_ActivityTaskComplete(int64_t /*tier*/, int64_t /*kind*/) { notBuilt(); }
inline void SendOneKeyGetActiveTaskAward(
    const Callback<const msg::GS2U_ActivityTaskCompleteRet&>& /*answer*/) {
  notBuilt();
}

}  // namespace DailyTaskManager
