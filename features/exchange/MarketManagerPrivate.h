#pragma once
#include <string>

#include "features/exchange/Goods.h"
#include "features/exchange/MarketManager.h"

// What only the sources of the market share.
namespace layer::MarketManager {

// ---- events ----

// The open screen asks the server for these lists again.
inline constexpr std::string_view marketListChanged = "filterChange";  // offers and requests
inline constexpr std::string_view ownListingsChanged = "BourseManager_OwnMoved";
// The server has answered: ownListings() are the new ones.
inline constexpr std::string_view ownListingsCame = "BourseManager_OwnTold";

// ---- the player's own listings: each takes a seat, and seats come with the player's level ----

const List<msg::MarketGoods>& ownListings();
int64_t unlockedSeats();
int64_t levelForSeat(int64_t seat);
bool hasFreeSeatOrSays();

// ---- passwords: a seller can guard a listing with one, so that only a friend buys it ----

inline constexpr int64_t wrongPassword = 2120;  // the server's error for a buyer
bool mayUsePasswordsOrSays();                   // from some VIP level on
int64_t minutesLocked();                        // the player has typed too many wrong ones; 0: they can try
std::string ownPassword();                      // kept on this device for the next listing; "": none
void keepPassword(std::string_view password);   // "": keeps none

struct PasswordAsked {  // buyer: for an offer of somebody else; seller: for a new listing of the player
  enum Kind { buyer, seller } kind = buyer;
  Callback<const std::string&> typed = {};
};

// ---- requests to the server ----

bool buy(int64_t id, int64_t count, const std::string& password);  // false: it was held back
void takeBack(const msg::MarketGoods& own);
void takeBackRequest(int64_t id);  // the player no longer asks others for that item

// ---- screens ----

inline constexpr int64_t chain = Chains::marketScreens;
struct StackToSell {  // a stack or piece that the player holds
  int64_t itemId = 0, uid = 0, count = 1, bag = 1;
};
inline const Screen<StackToSell> MarketSellPanel{.path = "ui/BoursePanel/soldInPanel", .chain = chain + 1};
struct RequestedItem {
  int64_t itemId = 0;
  int64_t place = -1, quality = 0, star = 0;  // as in RequestableItem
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
