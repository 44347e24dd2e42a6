#pragma once
#include <cstdint>
#include <map>

#include "host/Callback.h"
#include "schema/ShopManager.h"
#include "screens/Screen.h"
#include "shared/growth/Growth/Cost.h"

// What shops sell, what it costs, and purchases. Items that the table ItemShortcutShop names can be bought
// "quickly": from any screen on which they are missing. Each function that asks or buys calls exactly one of
// its callbacks, once. If it fails, the player has already read why. No purchase is sent twice:
// until the last one is answered, a press sends nothing (`costs` in the schema, see core/message.h).
namespace layer::ShopManager {

struct Price {
  int64_t totalPrice = 0;      // for as many as were asked for
  int64_t currencyOrItem = 0;  // a currency's type, or the item that it costs
  int64_t shopId = 0;
  msg::ShopGoodsRecord shopGoods = {};
  int64_t time = 0;  // m_shopTime of the list with this good
};
using Counts = std::map<int64_t, int64_t>;  // how many, by item; a shop may sell them in packs
using Prices = std::map<int64_t, Price>;    // by item

// Asks the server what these items cost where they are sold quickly. `failed` is
// called if one of them isn't sold.
void askPrices(const Counts& counts, Callback<const Prices&> usePrices, Callback<> failed = {});
// Also asks the second shop that the table names. The offers are by shop and item.
using Offers = std::map<std::pair<int64_t, int64_t>, Price>;
void askPricesInAllShops(const Counts& counts, Callback<const Offers&> useOffers);
// The prices hold only while `usePrices` runs, which buys at once or not at all. After that, the player still
// buys at the prices that they have seen before.
void askPricesOnce(const Counts& counts, Callback<const Prices&> usePrices, Callback<> failed = {});

// The next three tell what the shops have said today about items that are sold quickly. If that is
// missing or older than ten minutes, they also ask the shop, unnoticed by the player; `pricesTold`
// is raised once it has answered.
inline constexpr std::string_view pricesTold = "ShopPricesTold";
std::optional<int64_t> countForSale(int64_t itemId);  // how many can be bought; nothing: the shop hasn't told
std::optional<layer::Cost> priceOf(int64_t itemId, int64_t count = 1);  // of as many packs as that takes
layer::Cost priceOfOne(int64_t itemId);  // the pack's price divided by its items, rounded up
// Asks at once, and calls `then` after the answer. It is also called without one: then
// nothing is known of the goods.
void askAnew(const Counts& goods, Callback<> then, Awaited how = {});

// Buys these items without a window: in this shop, or (0) where each is sold quickly. One of the askPrices
// functions must have told their prices; each purchase makes all of them invalid. `asks`: if it costs
// diamonds, the player is asked.
void buyQuickly(
    const Counts& counts, Callback<> bought, const WayBack& way = {}, int64_t shopId = 0,
    Callback<> failed = {}, bool asks = true);

// What a shop's good is, and what it costs.
struct Sale {
  int64_t itemId = 0, count = 0;
  bool isEquip = false;
  bool operator==(const Sale&) const = default;
};
Sale saleOf(const msg::ShopGoodsRecord& goods);
struct GoodsPrice {
  int64_t id = 0, price = 0, oldPrice = 0;  // id: a currency's type, or an item
  bool operator==(const GoodsPrice&) const = default;
};
GoodsPrice costOf(const msg::ShopGoodsRecord& goods);
int64_t itemsPerPurchase(const msg::ShopGoodsRecord& goods);                  // more than 1 if it is a pack
int64_t purchasesFor(const msg::ShopGoodsRecord& goods, int64_t items);       // how many packs hold these
int64_t totalCost(const msg::ShopGoodsRecord& goods, int64_t purchases = 1);  // less the discounts
int64_t leftToBuy(const msg::ShopGoodsRecord& goods);                         // for a good with a limit
// ShopGoodsRecord::m_limitType. The limit itself stands in m_limitParam for paramPerPeriod, in the VIP
// function of that number for perVipLevel, and in m_limitNum for the others.
enum Limit : int64_t { noLimit, paramPerPeriod, perVipLevel, numPerPeriod, perGuild, perServer };

// What a shop sells. `time` is its m_shopTime, which purchases name.
struct Stock {
  int64_t shopId = 0, time = 0;
  List<msg::ShopGoodsRecord> goods = {};
};
void askForStock(int64_t shopId, Callback<const Stock&> useStock, Callback<> failed = {});
LookupResult<ShopShowRow> rowOf(int64_t shopId);  // also for the shops of seasons (SeasonShop.h)
int64_t duelGrade();                              // the player's grade in duels, which some goods ask for

// Opens a window that asks how many of a good the player buys (GoodsPurchase.h).
struct PurchaseOptions {
  Callback<int64_t> bought = {};        // called with the number of items that the player has got
  Callback<> failed = {}, closed = {};  // closed: the player has closed the window without buying
  WayBack way = {};
  int64_t first = 1;                 // how many items are chosen first
  std::optional<int64_t> most = {};  // the most purchases, for a good that the shop doesn't limit
  int64_t chain = 0;                 // of the window; 0: the usual one
  std::string buyText = {};
};
void openPurchase(const Stock& stock, const msg::ShopGoodsRecord& goods, const PurchaseOptions& choice);
void openQuickPurchase(int64_t itemId, const PurchaseOptions& choice = {});  // of what is sold quickly

}  // namespace layer::ShopManager
