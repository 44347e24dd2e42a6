#pragma once
#include <array>
#include <cstdint>
#include <string>
#include <string_view>

#include "host/Callback.h"
#include "schema/DailyTaskManager.h"
#include "schema/FunctionFore.h"
#include "schema/Schedule.h"
#include "shared/activities/FirstDay.h"
#include "shared/activities/WeeklyActivities.h"

// What there is to do each day: dungeons, timed events, chores. They give activity points, and these rewards.
namespace layer::DailyTaskManager {

inline constexpr int64_t functionId = 31;

// Events. Features that change what the rewards for points show raise the second one as well.
inline constexpr std::string_view activitiesChanged = "DailyTaskPanelRefreshRight";
inline constexpr std::string_view pointsChanged = "DailyTaskPanelRefreshBottom";
inline constexpr std::string_view tierClaimed = "DailyTaskPanelEjectNotice";  // and what it gave was seen
inline constexpr std::string_view calendarChanged = "RefreshDailyTaskCalendarPanel";

// ---- activities ----

enum ActivityState : int64_t {
  NotOpenYet = 1,
  NotTimeYet,
  Goto,
  RewardWaits,
  Purchase,
  Continue,
  DoneForToday,
  NotListed
};
struct Activity {
  LookupResult<DailyActivityNewRow> row = {};  // none: NotListed
  ActivityState state = NotListed;
  int64_t progress = 0, bought = 0;
  bool taken = false, red = false;
};
Activity activity(int64_t id);
List<int64_t> shownActivities(int64_t type);  // in the order of the last sort()
void sortActivities();                        // as the screen comes up
inline constexpr int64_t lastType = 4;
int64_t shownType();  // that the screen shows, from 1 on
void show(int64_t type);

void goToActivity(const DailyActivityNewRow& row);  // leads there, and back to the daily screens
void buyAttempts(int64_t id);
void claim(int64_t id);
void claimAllTasks(Callback<const msg::GS2U_DailyTaskCompleteRet&> answer);  // hears refusals too
int64_t activityOfFunction(int64_t functionId);  // the activity of a function; 0: none
bool isSwitchedOn(int64_t switchNumber);         // as tables count switches; 0: it needs none

// ---- the week ----

struct CalendarEntry {
  LookupResult<FunctionForeRow> row = {};
  int64_t start = 0, end = 0;  // its own, or those of the ladder's peak
  enum Mark { none, next, running } mark = none;
};
List<CalendarEntry> calendar(int64_t weekday);

// ---- points ----

enum Reward : int64_t { normal, recharge };
struct Tier {
  int64_t id = 0, points = 0;
  std::array<bool, 2> taken = {};  // by Reward
};
List<Tier> tiers();  // the last one is the recharge tier
int64_t points();
bool showsRechargeRewards();  // the VIP level or the level for recharge rewards is reached
void claimTier(int64_t tier, int64_t reward);
void claimAllTiers(Callback<const msg::GS2U_ActivityTaskCompleteRet&> answer);

// ---- red dots ----

bool isRed();  // of the whole tab
bool isTypeRed(int64_t type);
bool hasTierReward();  // a tier's normal reward waits

// Some dots only tell of something new, until the player has seen it.
void markSeen(const DailyActivityNewRow& row);  // as its cell is drawn
void markTiersSeen();                           // as the screen comes up

}  // namespace layer::DailyTaskManager
