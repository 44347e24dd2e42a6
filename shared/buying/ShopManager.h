#pragma once
#include <cstdint>
#include <map>

#include "host/Callback.h"
#include "schema/ShopManager.h"
#include "screens/Screen.h"
#include "shared/growth/Growth/Cost.h"

// What shops sell, what it costs, and purchases from wherever something is missing. Whoever asks or buys hears
// once how it ended: by then the player has read why nothing came of it.
namespace layer::ShopManager {

struct Price {
  int64_t totalPrice = 0;
  int64_t currencyOrItem = 0;  // a currency type, or the item that is asked for
  int64_t shopId = 0;
  msg::ShopGoodsRecord shopGoods = {};
  int64_t time = 0;  // of the list that it stood on
};
using Counts = std::map<int64_t, int64_t>;  // of items, however many of them a purchase gives
using Prices = std::map<int64_t, Price>;

// Asks the server for what these items cost in the shops that sell them quickly; failed: not all are sold.
void askPrices(const Counts& counts, Callback<const Prices&> told, Callback<> failed = {});
// The same for each shop that sells them, by shop and item.
using Offers = std::map<std::pair<int64_t, int64_t>, Price>;
void askPricesInAllShops(const Counts& counts, Callback<const Offers&> told, Callback<> failed = {});
// For whoever buys at once or not at all: the player still buys at the prices that they have seen.
void askPricesOnce(const Counts& counts, Callback<const Prices&> told, Callback<> failed = {});

// What is sold quickly, as the shops told it last, and today. Whoever wants to know sets off the question; it is asked
// again after ten minutes, and the player hears nothing of it.
inline constexpr std::string_view pricesTold = "ShopPricesTold";  // the event: more is known
std::optional<int64_t> countForSale(int64_t itemId);  // so many can be bought; nothing: the shop hasn't told
std::optional<layer::Cost> priceOf(int64_t itemId, int64_t count = 1);  // though it may be sold by tens
layer::Cost priceOfOne(int64_t itemId);                                 // its share of the pack, rounded up
// Then comes also where the shop doesn't answer: what is sold isn't known any more.
void askAnew(const Counts& goods, Callback<> then, Awaited how = {});

// Buys them without a window, once the prices are told and the player has agreed: in that shop, or where each is
// sold quickly. Each purchase makes all prices old.
void buyQuickly(
    const Counts& counts, Callback<> bought, const WayBack& way = {}, int64_t shopId = 0,
    Callback<> failed = {}, bool asks = true);

// What a good is, and what it costs: a currency by its type, or an item.
struct Sale {
  int64_t itemId = 0, count = 0;
  bool isEquip = false;
  bool operator==(const Sale&) const = default;
};
Sale saleOf(const msg::ShopGoodsRecord& goods);
struct GoodsPrice {
  int64_t id = 0, price = 0, oldPrice = 0;
  bool operator==(const GoodsPrice&) const = default;
};
GoodsPrice costOf(const msg::ShopGoodsRecord& goods);
int64_t itemsPerPurchase(const msg::ShopGoodsRecord& goods);  // so many items: it may be a whole pack
int64_t purchasesFor(const msg::ShopGoodsRecord& goods, int64_t items);
int64_t totalCost(const msg::ShopGoodsRecord& goods, int64_t purchases = 1);  // with the discounts still due
int64_t leftToBuy(const msg::ShopGoodsRecord& goods);                         // of a good with a limit
// The first limit for a period stands in m_limitParam, that of the second kind in m_limitNum.
enum Limit : int64_t { noLimit, paramPerPeriod, perVipLevel, numPerPeriod, perGuild, perServer };

// What a shop sells, as it told at that time: each purchase names it.
struct Stock {
  int64_t shopId = 0, time = 0;
  List<msg::ShopGoodsRecord> goods = {};
};
void askForStock(int64_t shopId, Callback<const Stock&> told, Callback<> failed = {});
LookupResult<ShopShowRow> rowOf(int64_t shopId);  // the shops of the border's seasons share one

// A window that asks how many of one of its goods the player buys.
struct PurchaseOptions {
  Callback<int64_t> bought = {};        // hears how many items that gave
  Callback<> failed = {}, closed = {};  // closed: the player wants none
  WayBack way = {};
  int64_t first = 1;                 // so many items are wanted, and show first
  std::optional<int64_t> most = {};  // purchases of a good without a limit
  int64_t chain = 0;
  std::string buyText = {};
};
void openPurchase(const Stock& stock, const msg::ShopGoodsRecord& goods, const PurchaseOptions& choice);
void openQuickPurchase(int64_t itemId, const PurchaseOptions& choice = {});  // an item that is sold quickly

}  // namespace layer::ShopManager
