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

// Daily packs, each sold once a day. One more pack brings them all on seven days, and there is a free gift.
namespace layer::DailyPacksManager {

inline constexpr Gate gate{.functionId = 565, .switchId = 520};

inline constexpr std::string_view changed = "RefreshDayGiftRechargePanel";
// Numbers of the pack for seven days and of the free gift. The daily packs are numbered from 1 on.
inline constexpr int64_t sevenDays = 70, freeGift = 99;

int64_t dayPacks();                              // how many daily packs there are
LookupResult<DailyPackRow> rowOf(int64_t pack);  // for the player's level
LookupResult<PlatformInterface::PayItem> productOf(int64_t pack);
double priceOfAll();  // of all daily packs on seven days, bought one by one
List<ItemCellData> rewardsOf(int64_t pack);
List<ItemCellData> preview();  // items that show beside the pack for seven days

enum class State { unknown, forSale, waits, taken };  // unknown: until the server has told of the packs
State stateOf(int64_t dayPack);
bool runsForSeven();  // the player has the pack for seven days, and they aren't over
int64_t daysLeft();   // of these seven, after today
bool boughtToday();   // a daily pack, while the pack for seven days doesn't run
bool isFreeTaken();
bool isRed();

void askForPacks();
void claimPack(int64_t pack);
bool mayBuy(int64_t pack);  // the pack for seven days only until a daily one is bought that day
void buy(int64_t pack);

inline const Screen<Callback<>> DailyPacksPanel{
    .path = "ui/DayGiftRechargePanel/DayGiftRechargePanel",
    .chain = Chains::rechargeScreens + 1,
    .later = true};
// Offers the pack for seven days to a player who is about to buy this daily pack; `sevenDays`: buys none. It
// opens at once, as it closes at the news of a purchase.
inline const Screen<int64_t> SevenDayPackOfferPanel{
    .path = "ui/DayGiftRechargePanel/DayGiftRechargeExtraRewardPanel", .chain = 500, .layer = 1};

}  // namespace layer::DailyPacksManager
