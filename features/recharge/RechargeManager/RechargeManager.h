#pragma once
#include <cstdint>
#include <optional>
#include <string_view>

#include "config/Chains.h"
#include "config/Table.h"
#include "core/List.h"
#include "host/Callback.h"
#include "host/PlatformInterface.h"
#include "schema/RechargeManager.h"
#include "screens/Screen.h"

// What is sold for money, and what follows once it is paid.
namespace layer::RechargeManager {

using PlatformInterface::PayItem;
const List<PayItem>& packs();                                 // of diamonds, as the platform lists them
LookupResult<PayItem> offeredProduct(std::string_view code);  // "BPCODE1"; none while it isn't sold
inline constexpr std::string_view listed = "ProductsListed";  // the event: other items, or other prices

// Begins the payment of an item; the game server tells later whether it was paid. False: it hasn't begun, for
// example because the same one has just begun.
bool payFor(std::string_view item);
// The same for what may be sold out or switched off by the time the player agrees: `isOffered` then tells them so. If what
// it is `about` has changed by then, such as the season, or that it is theirs, nothing is paid either, and they read why.
void payWhile(Function<bool()> isOffered, std::string_view item, Function<std::string()> about = {});
inline constexpr std::string_view answered = "ioc_NewRechargeResult";  // the event then, paid or not
inline constexpr std::string_view paidAsTester = "PaidAsTester";       // with the tester's command that pays
void allowNextPurchase(std::string_view family);                       // the next of it may be bought
void buyLifeCard(int64_t id);                                          // 1 or 2; asks the player first

int64_t payingPlatform();            // where the player pays
int64_t diamondsFor(double money);   // 0 without a row of the platform
int64_t moneyFor(int64_t diamonds);  // rounded up; 0 without such a row
int64_t moneyForRoundedDown(int64_t diamonds);
struct Rebate {
  int64_t amount = 0, rebate = 0, first = 0;
};
std::optional<Rebate> rebateFor(int64_t platformId, int64_t amount);  // on top of so many diamonds
List<int64_t> packOrder();  // the places of the packs, as they are shown
struct Bonus {
  int64_t diamonds = 0;
  bool isFirst = false;  // each pack gives more when it is bought for the first time
};
Bonus bonusOf(std::string_view item);
std::string priceText(double money);  // in full, as the store takes it

// The VIP screen: where the player recharges, or its first page. Back runs when the player has closed it.
void showRechargePanel(Callback<> back = {});
void openVip(const WayBack& way = {});

// The day's sale: three packs and a free one.
inline constexpr int64_t dayPacks = 4;
const List<msg::DayDirectPack>& daySalePacks();
bool isDayPackTaken(int64_t number);  // from 1
void buyDayPack(int64_t number);
bool isDaySaleHidden();  // its entrance
void openDaySale(Callback<> back = {});
inline constexpr std::string_view daySaleChanged = "DayDirectChanged";

// What was paid for, as events.
inline constexpr std::string_view passPaid = "GS2U_UpGloryBadgeRet";
inline constexpr std::string_view dailyPackPaid = "DayGiftPaid";
inline constexpr std::string_view firstGiftPaid = "FRechargeBtChangeState";

// The carnival's awards, and which of them wait.
bool isRewardTaken(int64_t id, int64_t index);
void setRewardTaken(int64_t id, int64_t index);
bool carnivalIsRed();
int64_t waitingReward();  // 0: none
bool isRewardRed(int64_t id);

struct BalanceAtPayment {
  int64_t diamonds = 0;  // that the player saw when they paid; 0: nobody knows
};
inline const Screen<BalanceAtPayment> RechargeSuccessPanel{
    .path = "ui/VipPanel/RechargeSucessPanel",
    .name = "RechargeSucess",
    .chain = Chains::rechargeSuccessScreens,
    .layer = 2};
inline const Screen<Callback<>> DaySalePanel{
    .path = "ui/FirstRechargePanel/DayDirectRechargePanel", .chain = Chains::rechargeScreens};

}  // namespace layer::RechargeManager
