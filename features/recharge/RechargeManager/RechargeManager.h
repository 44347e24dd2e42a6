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
const List<PayItem>& packs();  // of diamonds, in the order of the platform
// The product with this code, such as "BPCODE1"; nothing while it isn't sold.
LookupResult<PayItem> offeredProduct(std::string_view code);
inline constexpr std::string_view listed = "ProductsListed";  // the event when products or prices change

// Begins the payment of an item; the game server tells later whether it was paid. False: it hasn't begun, for
// example because the same one has just begun.
bool payFor(std::string_view item);
// The same for an item that may be sold out or switched off by the time the player agrees. `isOffered` is
// asked before the payment begins, and tells the player if it can't. `about` returns what the purchase
// depends on, such as the season: if that has changed by then, nothing is paid, and the player reads why.
void payWhile(Function<bool()> isOffered, std::string_view item, Function<std::string()> about = {});
// The event after each payment, whether it has succeeded or not.
inline constexpr std::string_view answered = "ioc_NewRechargeResult";
// The event in the editor, where testers pay nothing. It hands over a command that gives them the goods.
inline constexpr std::string_view paidAsTester = "PaidAsTester";
// The server has told what the player owns of this family of products, so they may buy another one.
void allowNextPurchase(std::string_view family);
void buyLifeCard(int64_t id);  // 1 or 2; asks the player first

int64_t payingPlatform();            // the id of the platform where the player pays
int64_t diamondsFor(double money);   // 0 if the table lacks the platform
int64_t moneyFor(int64_t diamonds);  // rounded up; 0 if the table lacks the platform
int64_t moneyForRoundedDown(int64_t diamonds);
struct Rebate {
  int64_t amount = 0, rebate = 0, first = 0;
};
std::optional<Rebate> rebateFor(int64_t platformId, int64_t amount);  // for a pack of `amount` diamonds
List<int64_t> packOrder();  // places in packs(), from 1 on, in the order in which they show
struct Bonus {
  int64_t diamonds = 0;
  bool isFirst = false;  // each pack gives more when it is bought for the first time
};
Bonus bonusOf(std::string_view item);
std::string priceText(double money);  // with the currency, and to the cent

// Both open the VIP screen: where players recharge, or at its first page. `back` runs when they leave it.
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

// Events after a payment, by what was bought. firstGiftPaid also comes once one of its rewards is claimed.
inline constexpr std::string_view passPaid = "GS2U_UpGloryBadgeRet";
inline constexpr std::string_view dailyPackPaid = "DayGiftPaid";
inline constexpr std::string_view firstGiftPaid = "FRechargeBtChangeState";

// The carnival's rewards, and which of them have a red dot.
bool isCarnivalRewardTaken(int64_t id, int64_t index);
void setCarnivalRewardTaken(int64_t id, int64_t index);
bool carnivalIsRed();
int64_t waitingCarnivalReward();  // 0: none
bool isCarnivalRewardRed(int64_t id);

struct BoughtDiamonds {
  int64_t diamonds = 0;  // that the player has bought, with the bonus; 0: something else, or not known
};
inline const Screen<BoughtDiamonds> RechargeSuccessPanel{
    .path = "ui/VipPanel/RechargeSucessPanel",
    .name = "RechargeSucess",
    .chain = Chains::rechargeSuccessScreens,
    .layer = 2};
inline const Screen<Callback<>> DaySalePanel{
    .path = "ui/FirstRechargePanel/DayDirectRechargePanel", .chain = Chains::rechargeScreens};

}  // namespace layer::RechargeManager
