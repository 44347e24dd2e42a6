#pragma once
#include <string>

#include "features/exchange/Goods.h"
#include "features/exchange/MarketManager.h"

// What the screens of the market share.
namespace layer::MarketManager {

// ---- events ----

inline constexpr std::string_view marketListChanged =
    "filterChange";  // what others offer and look for is asked again
inline constexpr std::string_view ownListingsChanged =
    "BourseManager_OwnMoved";                                                 // own listings are asked again
inline constexpr std::string_view ownListingsCame = "BourseManager_OwnTold";  // they have come

// ---- the player's own listings ----

const List<msg::MarketGoods>& ownListings();  // as last told
int64_t unlockedSeats();                      // at the player's level
int64_t levelForSeat(int64_t seat);
bool hasFreeSeatOrSays();

// ---- passwords of listings ----

inline constexpr int64_t wrongPassword = 2120;  // refuses whoever buys
bool mayUsePasswordsOrSays();                   // by VIP level
int64_t minutesLocked();                        // after too many wrong ones; 0: the player may try
std::string ownPassword();                      // that the player has chosen and wants to keep; "" for none
void keepPassword(std::string_view password);   // "" forgets it

struct PasswordAsked {
  enum Kind { buyer, seller } kind = buyer;
  Callback<const std::string&> typed = {};
};

// ---- requests ----

bool buy(int64_t id, int64_t count, const std::string& password);  // false: another purchase is under way
void takeBack(const msg::MarketGoods& own);
void takeBackRequest(int64_t id);

// ---- screens ----

inline constexpr int64_t chain = Chains::marketScreens;
struct StackToSell {  // a stack or piece that the player holds
  int64_t itemId = 0, uid = 0, count = 1, bag = 1;
};
inline const Screen<StackToSell> MarketSellPanel{.path = "ui/BoursePanel/soldInPanel", .chain = chain + 1};
struct RequestedItem {
  int64_t itemId = 0;
  int64_t place = -1, quality = 0, star = 0;  // of equipment, as it is traded
};
inline const Screen<RequestedItem> MarketRequestPanel{
    .path = "ui/BoursePanel/requestInPanel", .chain = chain + 2, .layer = 1, .later = true};
inline const Screen<msg::MarketGoods> MarketOwnListingPanel{
    .path = "ui/BoursePanel/SoldOutPanel", .chain = chain + 1};
inline const Screen<msg::MarketEntry> MarketDeliverPanel{
    .path = "ui/BoursePanel/BourseSellRequet", .chain = chain + 2, .layer = 1, .later = true};
inline const Screen<PasswordAsked> MarketPasswordPanel{
    .path = "ui/BoursePanel/PasswordNumberPad", .chain = chain + 2, .layer = 1, .later = true};
inline const Screen<> MarketProceedsPanel{
    .path = "ui/BoursePanel/BourseGetBank", .chain = chain + 2, .layer = 1, .later = true};
inline const Screen<> MarketHistoryPanel{
    .path = "ui/BoursePanel/BourseHistery", .chain = chain + 2, .layer = 1, .later = true};

}  // namespace layer::MarketManager
