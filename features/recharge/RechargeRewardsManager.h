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

// Rewards for players who recharge: for the first time, each day, and for the offer that follows the first.
namespace layer::RechargeRewardsManager {

enum Offer : int64_t { first = 1, daily, repeatRecharge };
void openScreen(int64_t offer, Callback<> closed = {});

enum Reward : int64_t { ofFirst = 0, withoutRecharge = 4, ofDaySale = 8, ofRepeatRecharge = 13 };
inline constexpr int64_t dailyRewards = 7;  // the types 1 to 7; for withoutRecharge nobody has to recharge
void claim(int64_t type, int64_t index = 1);
void afterClaimPopups(Callback<> next);  // runs `next` once the popups with the claimed reward are closed
inline constexpr std::string_view changed = "RechargeRewardsChanged";

// ---- the first recharge: a reward on each of three days ----

inline constexpr int64_t firstDays = 3;
inline constexpr ServerValue firstRechargeMade{valueOfPlayer, 13, 0, 0};
bool hasRecharged();
void buyFirst(std::string_view item);
int64_t dayOfFirst();  // which of these three days it is; still 3 after them, and 1 before the first recharge
bool isFirstRewardTaken(int64_t day);
bool firstRewardWaits(int64_t day);
int64_t waitingDay();  // the day whose reward waits; 0: none

// ---- daily rewards ----

int64_t diamondsToday();  // the diamonds bought today
// The event of the first recharge today, which can bring more rewards for activity points.
inline constexpr std::string_view firstToday = "DailyTaskPanelRefreshBottom";
bool isDailyRechargeHidden();  // its entrance doesn't show
double dailyEnd();             // when the current period of some days ends
struct DailyReward {
  int64_t needs = 0, has = 0;  // diamonds bought today, or days with a recharge
  bool isTaken = false;
  bool waits() const { return !isTaken && has >= needs; }
};
DailyReward dailyReward(int64_t type);  // 1 to 7
const msg::GS2U_RechargeInfo& dailyRechargeInfo();

// ---- the offer that follows the first recharge ----

struct RepeatRechargeOffer {
  bool waits = false;  // the player has bought it, and can take its reward
  double left = 0;     // for how many seconds it is still offered
  bool isThere() const { return waits || left > 0; }
};
RepeatRechargeOffer repeatRechargeOffer();
LookupResult<PlatformInterface::PayItem> repeatRechargeProduct();
void buyRepeatRechargeOffer();

inline const Screen<Callback<>> FirstRechargePanel{
    .path = "ui/FirstRechargePanel/FirstChargePanel", .chain = Chains::firstRechargeScreens};
inline const Screen<Callback<>> DailyRechargePanel{
    .path = "ui/FirstRechargePanel/DayRechargePanel", .chain = Chains::firstRechargeScreens};
inline const Screen<Callback<>> RepeatRechargePanel{
    .path = "ui/FirstRechargePanel/ContinuousChargePanel", .chain = Chains::firstRechargeScreens};

}  // namespace layer::RechargeRewardsManager
