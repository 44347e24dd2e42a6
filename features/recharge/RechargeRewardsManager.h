#pragma once
#include <cstdint>
#include <string_view>

#include "config/Chains.h"
#include "config/Table.h"
#include "host/Callback.h"
#include "host/PlatformInterface.h"
#include "schema/RechargeRewardsManager.h"
#include "screens/Screen.h"
#include "shared/player/ServerValue.h"

// What the player is given for recharging: for the first time, each day, and once more after the first.
namespace layer::RechargeRewardsManager {

enum Offer : int64_t { first = 1, daily, onceMore };
void openScreen(int64_t offer, Callback<> closed = {});

enum Reward : int64_t { ofFirst = 0, withoutRecharge = 4, ofDaySale = 8, ofOnceMore = 13 };
inline constexpr int64_t dailyRewards = 7;  // 1 to 7, of which one comes without recharging
void claim(int64_t type, int64_t index = 1);
void afterClaimPopups(Callback<> next);  // after the popups of what was claimed, if there are any
inline constexpr std::string_view changed = "RechargeRewardsChanged";

// ---- the first recharge: a reward on each of three days ----

inline constexpr int64_t firstDays = 3;
inline constexpr ServerValue firstRechargeMade{valueOfPlayer, 13, 0, 0};
bool hasRecharged();
void buyFirst(std::string_view item);
int64_t dayOfFirst();
bool isFirstRewardTaken(int64_t day);
bool firstRewardWaits(int64_t day);
int64_t waitingDay();  // the day whose reward waits; 0: none

// ---- the day's ----

int64_t diamondsToday();  // the diamonds bought today
// The event when those are no longer 0: the day's activity points are worth more from then on.
inline constexpr std::string_view firstToday = "DailyTaskPanelRefreshBottom";
bool isDailyRechargeHidden();  // the entrance
double dailyEnd();
struct DailyReward {
  int64_t needs = 0, has = 0;  // diamonds of today, or days
  bool isTaken = false;
  bool waits() const { return !isTaken && has >= needs; }
};
DailyReward dailyReward(int64_t type);  // 1 to 7
const msg::GS2U_RechargeInfo& dailyRechargeInfo();

// ---- what is offered once more ----

struct RepeatRechargeOffer {
  bool waits = false;  // bought, and its reward isn't taken
  double left = 0;     // else the seconds that it is still there
  bool isThere() const { return waits || left > 0; }
};
RepeatRechargeOffer repeatRechargeOffer();
LookupResult<PlatformInterface::PayItem> onceMoreProduct();
void buyOnceMoreOffer();

inline const Screen<Callback<>> FirstRechargePanel{
    .path = "ui/FirstRechargePanel/FirstChargePanel", .chain = Chains::firstRechargeScreens};
inline const Screen<Callback<>> DailyRechargePanel{
    .path = "ui/FirstRechargePanel/DayRechargePanel", .chain = Chains::firstRechargeScreens};
inline const Screen<Callback<>> RepeatRechargePanel{
    .path = "ui/FirstRechargePanel/ContinuousChargePanel", .chain = Chains::firstRechargeScreens};

}  // namespace layer::RechargeRewardsManager
