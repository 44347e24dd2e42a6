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

// The day's activities, such as dungeons and timed events. They give points, for which there are rewards. The
// server counts all of this, and also begins anew each day: nothing is reset here.
namespace layer::DailyTaskManager {

inline constexpr int64_t functionId = 31;

// Events. Other features also raise pointsChanged when something else that the rewards depend on has changed.
inline constexpr std::string_view activitiesChanged = "DailyTaskPanelRefreshRight";
inline constexpr std::string_view pointsChanged = "DailyTaskPanelRefreshBottom";
// The player has claimed a tier's reward and closed the screen that showed it.
inline constexpr std::string_view tierClaimed = "DailyTaskPanelEjectNotice";
inline constexpr std::string_view calendarChanged = "RefreshDailyTaskCalendarPanel";

// ---- activities ----

enum ActivityState : int64_t {
  NotOpenYet = 1,  // the player's level is too low, or the like
  NotTimeYet,
  Goto,  // the player can do it now
  RewardWaits,
  Purchase,  // done, but further attempts can be bought
  Continue,  // done, but the player may go on without a limit
  DoneForToday,
  NotListed  // this player doesn't see it
};
struct Activity {
  LookupResult<DailyActivityNewRow> row = {};  // missing: there is no such activity
  ActivityState state = NotListed;
  int64_t progress = 0, bought = 0;  // how often it was done today, and how many attempts were bought
  bool taken = false, red = false;   // the reward is claimed; the activity has a red dot
};
Activity activity(int64_t id);
List<int64_t> shownActivities(int64_t type);
void sortActivities();  // until the next call all activities keep their places
inline constexpr int64_t lastType = 4;
int64_t shownType();  // the type whose activities show: 1 to lastType
void showType(int64_t type);

void goToActivity(const DailyActivityNewRow& row);  // with a way back to the daily screens
void buyAttempts(int64_t id);
void claim(int64_t id);
void claimAllTasks(Callback<const msg::GS2U_DailyTaskCompleteRet&> answer);  // also runs after a refusal
int64_t activityOfFunction(int64_t functionId);                              // 0: none
bool isSwitchedOn(int64_t switchNumber);  // as in tables: the server's number plus 80; 0: always on

// ---- the week ----

struct CalendarEntry {
  LookupResult<FunctionForeRow> row = {};
  int64_t start = 0, end = 0;  // seconds of the day
  enum Mark { none, next, running } mark = none;
};
List<CalendarEntry> calendar(int64_t weekday);

// ---- points ----

enum Reward : int64_t { normal, recharge };
struct Tier {
  int64_t id = 0, points = 0;
  std::array<bool, 2> taken = {};  // by Reward
};
List<Tier> tiers();  // the last one only has rewards for players who have recharged
int64_t points();
bool showsRechargeRewards();                   // the player's level or VIP level is high enough for them
void claimTier(int64_t tier, int64_t reward);  // tier 0: all rewards that wait
void claimAllTiers(Callback<const msg::GS2U_ActivityTaskCompleteRet&> answer);

// ---- red dots ----

bool isRed();  // for the whole tab
bool isTypeRed(int64_t type);
bool hasTierReward();  // a normal reward for points waits

// Some red dots only tell of something new. These take them away, as the player sees it now.
void markSeen(const DailyActivityNewRow& row);
void markTiersSeen();

}  // namespace layer::DailyTaskManager
