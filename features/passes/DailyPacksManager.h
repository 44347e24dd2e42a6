#pragma once
#include <cstdint>
#include <string>
#include <string_view>

#include "config/Chains.h"
#include "config/Table.h"
#include "host/Callback.h"
#include "host/PlatformInterface.h"
#include "schema/DailyPacksManager.h"
#include "screens/Screen.h"
#include "shared/cells/ItemCellData.h"
#include "shared/screens/gates.h"

// Packs that are sold once a day each, one that holds them all for seven days, and a gift for nothing.
namespace layer::DailyPacksManager {

inline constexpr Gate gate{.functionId = 565, .switchId = 520};

inline constexpr std::string_view changed = "RefreshDayGiftRechargePanel";
inline constexpr int64_t sevenDays = 70, freeGift = 99;  // beside the packs of a day, which count from 1

int64_t dayPacks();
LookupResult<DailyPackRow> rowOf(int64_t pack);  // for the player's level
LookupResult<PlatformInterface::PayItem> productOf(int64_t pack);
double priceOfAll();  // of the packs of a day, for seven days
List<ItemCellData> rewardsOf(int64_t pack);
List<ItemCellData> preview();  // of the pack for seven days

enum class State { unknown, forSale, waits, taken };
State stateOf(int64_t dayPack);
bool runsForSeven();
int64_t daysLeft();  // after today
bool boughtToday();  // a pack of a day, while the other doesn't run
bool isFreeTaken();
bool isRed();

void askForPacks();
void claimPack(int64_t pack);
bool mayBuy(int64_t pack);  // the one for seven days only ahead of the day's first
void buy(int64_t pack);

inline const Screen<Callback<>> DailyPacksPanel{
    .path = "ui/DayGiftRechargePanel/DayGiftRechargePanel", .chain = Chains::rechargeScreens + 1};
// What the player could buy instead of that pack.
inline const Screen<int64_t> SevenDayPackOfferPanel{
    .path = "ui/DayGiftRechargePanel/DayGiftRechargeExtraRewardPanel", .chain = 500, .layer = 1};

}  // namespace layer::DailyPacksManager
