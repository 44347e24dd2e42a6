/*
 * Asks the server what shops sell, keeps the answers and buys at the prices told. There are three
 * stores. `prices` is filled by the askPrices functions and read by buyQuickly(); a purchase
 * empties it, so prices must be asked again before the next one. `quickGoodsByItem` lets
 * countForSale() and priceOf() answer at once, while it is refreshed in the background and changes
 * are announced with pricesTold. `stocks` holds whole shops for the purchase window. Both ways of
 * buying end in buy().
 */
#include "shared/buying/ShopManager.h"

#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/lookUp.h"
#include "core/message.h"
#include "core/print.h"
#include "core/textAndNumbers.h"
#include "core/timer.h"
#include "host/Texts.h"
#include "shared/buying/GoodsPurchase.h"
#include "shared/buying/SeasonShop.h"
#include "shared/buying/Spent.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/player/Currencies.h"
#include "shared/player/VipManager.h"

namespace layer {
namespace ShopManager {
namespace {

struct PricedGoods {
  int64_t time = 0;  // m_shopTime of the list with this good
  msg::ShopGoodsRecord goods;
};
using ToldPrices = std::map<std::pair<int64_t, int64_t>, PricedGoods>;  // by shop and item
AccountState<ToldPrices> prices;                // the prices told since the last purchase
AccountState<std::map<int64_t, Stock>> stocks;  // by shop: what it has told last
AccountState<int64_t> grade;                    // in duels

struct QuickGoods {
  std::optional<msg::ShopGoodsRecord> goods = {};  // none: it isn't sold, or (isTold false) nobody knows
  bool isTold = false;
  // Starts at 0, so a new entry is due at once.
  double askAgainAt = 0;
};
DayState<std::map<int64_t, QuickGoods>> quickGoodsByItem;  // by item, in the shop that sells it quickly
// An answer holds for 600 seconds; after a request that failed or is still open, 10 seconds must
// pass before the next.
constexpr double priceSeconds = 600, retrySeconds = 10;

// The server

void GS2U_ShopDataListAck(const msg::GS2U_ShopDataListAck& reply) { refused(reply.m_errorCode); }

// Only the first shop of an item counts here. ShopIdTwo isn't compared, so its prices don't get in
// by that way.
bool isQuick(int64_t itemId, int64_t shopId) {
  return ItemShortcutShopData.Get(itemId).orEmpty().ShopId == shopId;
}
void GS2U_ShopBuyAckNew(const msg::GS2U_ShopBuyAckNew& reply) {
  constexpr int64_t hasChanged = 117008;
  if (reply.m_errorCode == hasChanged) return say("SHOP_REFRESH");
  if (!succeeded(reply.m_errorCode, "VIP_Weekly_Buy_Succ")) return;
  // What was bought now counts against the limits of these goods.
  for (const auto& line : asked<msg::U2GS_ShopBuyNew>().value_or(msg::U2GS_ShopBuyNew()).m_buy_list)
    for (auto& [itemId, known] : *quickGoodsByItem)
      if (known.goods && known.goods->m_shopDataID == line.m_shopDataID && isQuick(itemId, line.m_shopID))
        known.goods->m_buyNum = math::sum(known.goods->m_buyNum, line.m_count);
  eventHub::emit(pricesTold);
}
void GS2U_GetShopDataInfoRet(const msg::GS2U_GetShopDataInfoRet& reply) {
  if (reply.m_err_code) return;
  // Each quick item that was asked for is first marked as not sold, then those in the reply get
  // their goods. So an item that the reply leaves out is known to be unavailable, rather than
  // unknown.
  const QuickGoods notSold{.isTold = true, .askAgainAt = timer::time() + priceSeconds};
  for (const auto& shop :
       asked<msg::U2GS_GetShopDataInfoReq>().value_or(msg::U2GS_GetShopDataInfoReq()).m_data_list)
    for (int64_t itemId : shop.m_item_id_list)
      if (isQuick(itemId, shop.m_shop_id)) (*quickGoodsByItem)[itemId] = notSold;
  for (const auto& shop : reply.m_data_list)
    for (const auto& goods : shop.m_shop_data_list)
      if (const int64_t itemId = goods.m_item.m_itemDataID; isQuick(itemId, shop.m_shop_id)) {
        (*quickGoodsByItem)[itemId] = notSold;
        (*quickGoodsByItem)[itemId].goods = goods;
      }
  // Sent only after both loops, so listeners don't see goods marked as not sold that the reply
  // does contain.
  eventHub::emit(pricesTold);
}
void GS2U_ShopBuyCondition(const msg::GS2U_ShopBuyCondition& news) { *grade = news.m_fight_1v1_grade; }
const Handlers handlers{
    GS2U_ShopDataListAck, GS2U_ShopBuyAckNew, GS2U_GetShopDataInfoRet, GS2U_ShopBuyCondition};

void askForDuelGrade() { send(msg::U2GS_GetShopBuyCondition{}); }

struct Line {
  int64_t shopId = 0;
  PricedGoods good = {};
  // Counts purchases, not items: 3 purchases of a pack of 10 give 30 items.
  int64_t purchases = 1;
};
// If the request can't be sent, this returns false and calls neither callback, so the caller has
// to deal with that. Once it is sent, exactly these lines and their costs belong to the answer.
bool buy(const List<Line>& lines, Callback<> bought, Callback<> failed) {
  msg::U2GS_ShopBuyNew request;
  PriceLadder::Costs costs;
  for (const auto& [shopId, good, purchases] : lines) {
    request.m_buy_list.push_back({shopId, good.time, good.goods.m_shopDataID, purchases});
    PriceLadder::add(costs, CurrencyType::asItem(costOf(good.goods).id), totalCost(good.goods, purchases));
  }
  // Prepared from the costs before sending, and called before bought(), so the spending is noted
  // by the time the caller goes on.
  const Callback<> paid = Spent::on(costs);
  if (!send(request)) return false;
  message::follow(
      msg::GS2U_ShopBuyAckNew::id, {[=] {
                                      paid();
                                      bought();
                                    },
                                    failed});
  // The purchase may change prices and limits, so the old offers must not be used again.
  // askPricesOnce() also tells by the empty map that something was bought.
  prices->clear();
  return true;
}

// The shops that sell an item quickly. If there are none, the player reads that.
LookupResult<ItemShortcutShopRow> quickShopsOrSays(int64_t itemId) {
  auto shops = ItemShortcutShopData.Get(itemId);
  if (!shops) CommonNotice::floatText(str(ScriptCallHost::phrase("AutoExport1180"), itemId));
  return shops;
}

}  // namespace

void askForStock(int64_t shopId, Callback<const Stock&> useStock, Callback<> failed) {
  askForDuelGrade();
  // Callers may name a season shop by its row in the table, but the server knows only the ID of
  // this season. rowOf() translates the other way.
  for (const SeasonShop* shop : SeasonShop::all())
    if (shop->id == shopId) shopId = shop->now();
  auto answered = [=] {
    const auto& reply = message::answer<msg::GS2U_ShopDataListAck>();
    // A reply without a shop ID is stored under the ID that was asked for.
    const int64_t id = reply.m_shopID ? reply.m_shopID : shopId;
    useStock((*stocks)[id] = {id, reply.m_shopInfo.m_shopTime, reply.m_shopInfo.m_shopDataList});
  };
  send(msg::U2GS_ShopDataList{shopId}, each, {answered, failed});
}
int64_t duelGrade() { return *grade; }
LookupResult<ShopShowRow> rowOf(int64_t shopId) {
  for (const SeasonShop* shop : SeasonShop::all())
    if (shop->isOneOfThem(shopId)) shopId = shop->id;
  return ShopShowData.Get(shopId);
}

// Prices

static void requestGoods(
    const std::map<int64_t, List<int64_t>>& itemsOf, After after, Awaited how = {}) {  // by shop
  msg::U2GS_GetShopDataInfoReq request;
  for (const auto& [shopId, items] : itemsOf) request.m_data_list.push_back({shopId, items});
  how.each = true;
  send(request, how, std::move(after));
}

enum class Asks { inOneShop, inBothShops };
// Hands over offers only if each wanted item is sold in at least one of the shops asked; otherwise
// the player reads a text and `failed` is called. Nothing is sent if one of the items has no quick
// shop.
static void askForPrices(
    const Counts& counts, Asks how, Callback<const Offers&> useOffers, Callback<> failed) {
  std::map<int64_t, List<int64_t>> itemsOf;
  for (auto [itemId, count] : counts) {
    const auto shops = quickShopsOrSays(itemId);
    if (!shops) return failed();
    itemsOf[shops->ShopId].push_back(itemId);
    if (how == Asks::inBothShops && shops->ShopIdTwo) itemsOf[shops->ShopIdTwo].push_back(itemId);
  }
  // Without items there is nothing to ask, and that counts as a failure, not as an empty answer.
  if (itemsOf.empty()) return failed();

  auto answered = [=] {
    Offers offers;
    std::set<int64_t> sold;
    for (const auto& shop : message::answer<msg::GS2U_GetShopDataInfoRet>().m_data_list)
      for (const auto& goods : shop.m_shop_data_list) {
        const int64_t itemId = goods.m_item.m_itemDataID;
        auto wanted = lookUp(counts, itemId);
        if (!wanted) continue;
        sold.insert(itemId);
        // The total is for as many purchases as the wanted items take: 20 items in packs of 10 are
        // priced as 2 purchases.
        offers[{shop.m_shop_id, itemId}] = {
            totalCost(goods, purchasesFor(goods, *wanted)), costOf(goods).id, shop.m_shop_id, goods,
            shop.m_shop_time};
      }
    // Items are compared, not offers, because one item can have offers from two shops. If A is
    // sold in both and B in neither, there are two offers but only one item sold, so this fails.
    if (sold.size() == counts.size()) return useOffers(offers);
    say("AutoExport1181");
    failed();
  };
  auto refusedPrices = [=] {
    refused(message::answer<msg::GS2U_GetShopDataInfoRet>().m_err_code);
    failed();
  };
  requestGoods(itemsOf, {answered, refusedPrices});
}
static Callback<const Offers&> byItem(Callback<const Prices&> usePrices) {
  return [usePrices](const Offers& offers) {
    Prices prices;
    // The shop can be dropped from the key, since this is used only where each item is asked for
    // in one shop.
    for (const auto& [shopAndItem, price] : offers) prices[shopAndItem.second] = price;
    usePrices(prices);
  };
}
// Keeps the prices, so that buyQuickly() can buy at them.
static Callback<const Offers&> keepingPrices(Callback<const Offers&> useOffers) {
  return [useOffers](const Offers& offers) {
    // The prices are kept before `useOffers` runs, so it can call buyQuickly() right away.
    for (const auto& [shopAndItem, price] : offers) (*prices)[shopAndItem] = {price.time, price.shopGoods};
    useOffers(offers);
  };
}
void askPrices(const Counts& counts, Callback<const Prices&> usePrices, Callback<> failed) {
  askForPrices(counts, Asks::inOneShop, keepingPrices(byItem(usePrices)), failed);
}
void askPricesOnce(const Counts& counts, Callback<const Prices&> usePrices, Callback<> failed) {
  auto forNow = [useOffers = keepingPrices(byItem(usePrices))](const Offers& offers) {
    // The earlier prices are put back after the callback, so those told here can be bought at only
    // from within it. A purchase in the callback empties the map, and then the old prices must
    // stay gone as well.
    ToldPrices seen = *prices;
    useOffers(offers);
    if (!prices->empty()) *prices = std::move(seen);  // they are empty if `useOffers` has bought something
  };
  askForPrices(counts, Asks::inOneShop, forNow, failed);
}
void askPricesInAllShops(const Counts& counts, Callback<const Offers&> useOffers) {
  askForPrices(counts, Asks::inBothShops, keepingPrices(useOffers), {});
}

// Items that are sold quickly

void askAnew(const Counts& goods, Callback<> then, Awaited how) {
  std::map<int64_t, List<int64_t>> itemsOf;
  // Items without a quick shop need no request: they are noted as not sold at once.
  for (auto [itemId, count] : goods)
    if (const auto shops = ItemShortcutShopData.Get(itemId)) itemsOf[shops->ShopId].push_back(itemId);
    else (*quickGoodsByItem)[itemId] = {.isTold = true, .askAgainAt = timer::time() + priceSeconds};
  // With nothing left to ask for, no answer would ever come to call `then`.
  if (itemsOf.empty()) return then();
  // After a failure the goods are unknown again, not unsold, and may be asked for after 10
  // seconds. `then` is still called, so the caller isn't left waiting.
  auto forget = [goods, then] {
    for (auto [itemId, count] : goods)
      (*quickGoodsByItem)[itemId] = {.askAgainAt = timer::time() + retrySeconds};
    eventHub::emit(pricesTold);
    then();
  };
  requestGoods(itemsOf, {then, forget}, how);
}
static const QuickGoods& quickGoods(int64_t itemId) {
  // The next time is set before the request goes out. Screens may call this on each redraw, and
  // without that each call until the answer would send another request.
  if (timer::time() >= (*quickGoodsByItem)[itemId].askAgainAt) {
    (*quickGoodsByItem)[itemId].askAgainAt = timer::time() + retrySeconds;
    askAnew({{itemId, 1}}, {}, quietly);
  }
  // While a request is under way this is still the old state; for an item that is new here, that
  // means unknown.
  return (*quickGoodsByItem)[itemId];
}

std::optional<int64_t> countForSale(int64_t itemId) {
  const auto& [goods, isTold, askAgainAt] = quickGoods(itemId);
  // 0 says that the shop doesn't sell the item, nullopt that it hasn't told yet. Callers that need
  // a number must choose what unknown means to them.
  if (!goods) return isTold ? std::optional<int64_t>(0) : std::nullopt;
  if (goods->m_limitType == noLimit) return INT64_MAX;
  // The limit counts purchases, the result items: 3 purchases left of a pack of 10 make 30. A
  // limit that is already exceeded gives 0.
  return std::max<int64_t>(0, math::product(leftToBuy(*goods), itemsPerPurchase(*goods)));
}
std::optional<layer::Cost> priceOf(int64_t itemId, int64_t count) {
  const auto& goods = quickGoods(itemId).goods;
  if (!goods) return {};
  return layer::Cost{costOf(*goods).id, totalCost(*goods, purchasesFor(*goods, count))};
}
// Divides the price of a pack by its items: a pack of 10 for 90 gives 9. For unknown or unsold
// goods it returns an empty cost.
layer::Cost priceOfOne(int64_t itemId) {
  layer::Cost pack = priceOf(itemId).value_or(layer::Cost());
  if (const auto& goods = quickGoods(itemId).goods)
    pack.count = math::howMany(pack.count, itemsPerPurchase(*goods));
  return pack;
}

// Purchases

void buyQuickly(
    const Counts& counts, Callback<> bought, const WayBack& way, int64_t shopId, Callback<> failed,
    bool asks) {
  // Captures by reference, which is fine only because it is called before this function returns.
  auto fail = [&](std::string_view key) {
    say(key);
    failed();
  };
  // There are prices only after one of the askPrices functions has answered, and only until the
  // next purchase.
  if (prices->empty()) return fail("AutoExport1183");
  List<Line> lines;
  int64_t diamonds = 0, bound = 0;
  for (auto [itemId, count] : counts) {
    auto shops = ItemShortcutShopData.Get(itemId);
    // A given shop wins; with 0 the item's own quick shop is taken. Its price must have been asked
    // for in that very shop, as the prices are kept by shop and item.
    const int64_t shop = shopId || !shops ? shopId : shops->ShopId;
    auto offer = lookUp(*prices, {shop, itemId});
    // One item without a price stops the whole purchase. Nothing has been sent at this point, so
    // there are no partial purchases.
    if (!offer) return fail("AutoExport1181");
    const auto& goods = offer->goods;
    const int64_t purchases = purchasesFor(goods, count);
    lines.push_back({shop, *offer, purchases});
    const int64_t currency = costOf(goods).id, cost = totalCost(goods, purchases);
    if (currency == CurrencyType::diamonds) diamonds = math::sum(diamonds, cost);
    if (currency == CurrencyType::boundDiamonds) bound = math::sum(bound, cost);
  }
  // The lines hold copies of the offers, because the player may answer the question below much
  // later, when `prices` has changed. buy() calls nothing if it can't send, so `failed` is called
  // here.
  auto goOn = [lines, bought, failed] {
    if (!buy(lines, bought, failed)) failed();
  };
  // Diamonds make up for bound ones that the player lacks. If the goods cost 100 bound diamonds
  // and 20 diamonds, and the purse holds 70 bound ones, 30 are missing and the player is asked
  // about 50 diamonds.
  const int64_t missing = std::max<int64_t>(math::difference(bound, PlayerInfo::purse().boundDiamonds), 0);
  if (int64_t spent = math::sum(diamonds, missing); asks && spent)
    CommonNotice::confirmDiamonds(spent, goOn, way.leave, way.back);
  else goOn();
}

// The same good as the shop has told it last: each purchase may raise its price.
static PricedGoods latestOffer(int64_t shopId, const PricedGoods& chosen) {
  const Stock& latest = (*stocks)[shopId];
  const auto same = lookUp(latest.goods, chosen.goods.m_shopDataID, &msg::ShopGoodsRecord::m_shopDataID);
  const auto currency = [](const auto& goods) { return costOf(goods).id; };
  // The newer record replaces the chosen one only if it still sells the same thing in the same
  // amount for the same currency. Otherwise the player would buy something other than what the
  // window shows.
  if (!same || saleOf(*same) != saleOf(chosen.goods) || currency(*same) != currency(chosen.goods))
    return chosen;
  return {latest.time, *same};
}

void openPurchase(const Stock& stock, const msg::ShopGoodsRecord& goods, const PurchaseOptions& choice) {
  (*stocks)[stock.shopId] = stock;
  // Looks the good up at each call instead of once, as the window can stay open over several
  // purchases.
  auto now = [shopId = stock.shopId, chosen = PricedGoods{stock.time, goods}] {
    return latestOffer(shopId, chosen);
  };
  auto buyCount = [shopId = stock.shopId, now, goods, bought = choice.bought,
                   failed = choice.failed](int64_t count) {
    // The window counts purchases, while `bought` expects items: 3 purchases of a pack of 10
    // report 30.
    const int64_t items = math::product(itemsPerPurchase(goods), count);
    return buy({{shopId, now(), count}}, [items, bought] { bought(items); }, failed);
  };
  auto offer = GoodsPurchase::offerOf(
      goods, buyCount,
      {.shopId = stock.shopId,
       .first = purchasesFor(goods, choice.first),
       .most = choice.most,
       .buyText = choice.buyText,
       .leave = choice.way.leave,
       .back = choice.way.back,
       .closed = choice.closed});
  // Replaces the cost that offerOf() has set, so the total shown follows the same record that
  // buyCount() sends.
  offer.cost = [now](int64_t count) { return totalCost(now().goods, count); };
  // A chain of 0 stands for the panel's own.
  GoodsPurchase::Open(
      std::move(offer), choice.chain ? choice.chain : GoodsPurchase::GoodsPurchasePanel.chain);
}

// Fetches the stock of the item's first quick shop and opens the window for the first good there
// that sells the item. Each way to fail before the window opens calls `choice.failed`.
void openQuickPurchase(int64_t itemId, const PurchaseOptions& choice) {
  auto shops = quickShopsOrSays(itemId);
  if (!shops) return choice.failed();
  auto offer = [=](const Stock& stock) {
    enum { shown = 1, quickOnly };
    const int64_t type = rowOf(stock.shopId).orEmpty().Type;
    auto goods =
        lookUpIf(stock.goods, [itemId](const auto& goods) { return goods.m_item.m_itemDataID == itemId; });
    // Goods in shops of other types, or in shops without a row, are treated as not found.
    if ((type == shown || type == quickOnly) && goods) return openPurchase(stock, *goods, choice);
    print(str("该商店中不存在该物品,shopID:", stock.shopId));
    eventHub::emit("CantFindItemInShop", itemId);
    say("AutoExport1181");
    choice.failed();
  };
  askForStock(shops->ShopId, offer, choice.failed);
}

// Goods

Sale saleOf(const msg::ShopGoodsRecord& goods) {
  if (goods.m_item.m_itemDataID) return {goods.m_item.m_itemDataID, goods.m_item.m_oldCount};
  if (goods.m_equip.m_cfg_id) return {goods.m_equip.m_cfg_id, goods.m_equip.m_count, true};
  return {CurrencyType::asItem(goods.m_currency.m_currencyType), goods.m_currency.m_oldPrice};
}

namespace {
// A needed item is the price only if the currency is set to bound diamonds; with another currency
// it is ignored.
bool costsItem(const msg::ShopGoodsRecord& goods) {
  return goods.m_currency1.m_currencyType == CurrencyType::boundDiamonds && goods.m_needItem1.m_itemDataID;
}
}  // namespace

// The ID is that of an item or of a currency, so callers that collect costs by item pass it
// through CurrencyType::asItem().
GoodsPrice costOf(const msg::ShopGoodsRecord& goods) {
  const auto& item = goods.m_needItem1;
  const auto& currency = goods.m_currency1;
  if (costsItem(goods)) return {item.m_itemDataID, item.m_count, item.m_oldCount};
  return {currency.m_currencyType, currency.m_price, currency.m_oldPrice};
}

// At least 1, because others divide by it.
int64_t itemsPerPurchase(const msg::ShopGoodsRecord& goods) {
  return std::max<int64_t>(saleOf(goods).count, 1);
}
int64_t purchasesFor(const msg::ShopGoodsRecord& goods, int64_t items) {
  return math::howMany(items, itemsPerPurchase(goods));
}
int64_t totalCost(const msg::ShopGoodsRecord& goods, int64_t count) {
  GoodsPrice cost = costOf(goods);
  const auto& discounts = goods.m_currency1.m_currencyType == CurrencyType::boundDiamonds
                              ? goods.m_needItem1.m_discountList  // even if the price isn't an item
                              : goods.m_currency1.m_discountList;
  if (discounts.empty()) return math::product(cost.price, count);

  // The price of each purchase by its number. The last price holds for all purchases that aren't listed.
  std::map<int64_t, int64_t> prices;
  // Discounts apply to the price before discount. The map also sorts them by number, which the
  // last line of this function relies on.
  for (auto [number, discount] : discounts) prices[number] = math::ceil(math::share(cost.oldPrice, discount));
  int64_t total = 0, others = count;
  // Say the listed prices are 50, 80 and 100 for the purchases 1 to 3, one was bought before, and
  // 4 more are wanted. Number 1 is past, numbers 2 and 3 add 180, and the other two cost 100 each,
  // which makes 380.
  for (auto [number, price] : prices) {
    int64_t purchase = math::difference(number, goods.m_buyNum);  // 1 is the next one
    if (purchase < 1 || purchase > count) continue;
    total = math::sum(total, price);
    --others;
  }
  return math::sum(total, math::product(prices.rbegin()->second, others));
}

int64_t leftToBuy(const msg::ShopGoodsRecord& goods) {
  // What m_limitParam means depends on the type: the limit itself, or the VIP function that gives
  // it. The difference is negative if more was bought than the limit now allows. Goods without a
  // limit must be sorted out before, as countForSale() does.
  int64_t limit = goods.m_limitType == paramPerPeriod ? goods.m_limitParam
                  : goods.m_limitType == perVipLevel  ? VipManager::valueOf(goods.m_limitParam)
                                                      : goods.m_limitNum;
  return math::difference(limit, goods.m_buyNum);
}

namespace byName {

static Counts countsOf(const Value& pairs) {  // a list of (item, count)
  Counts counts;
  // An item that is listed twice keeps the count of its last pair.
  for (const Value& pair : pairs.list()) counts[pair.list()[0].whole()] = pair.list()[1].whole();
  return counts;
}
// Calls `useRows` with a row for each item: the item, what its count costs, in which currency, how often it
// was bought, its price without a discount, and the good itself.
static void GetShopGoodsMsgByNoShopId(const Value& counts, Callback<Value::Values> useRows) {
  ShopManager::askPrices(countsOf(counts), [useRows](const Prices& prices) {
    Value::Values all;
    for (const auto& [item, price] : prices)
      all.push_back(Value::Values{
          item, price.totalPrice, price.currencyOrItem, price.shopGoods.m_buyNum,
          costOf(price.shopGoods).oldPrice, Value::object(price.shopGoods)});
    useRows(all);
  });
}
// `window` lists, in this order, the options `leave` and `back` of `way`, `first`, `most`, `buyText` and
// `chain`. The last ones may be left out.
static void OpenQuickBuyNShopId(
    int64_t itemId, Callback<int64_t> bought, Callback<> failed, const Value& window) {
  using offering::argument;
  const auto& options = window.list();
  // `failed` is handed on as `closed` as well, so the caller must expect it when the window
  // closes.
  PurchaseOptions choice{.bought = bought, .failed = failed, .closed = failed};
  choice.way = {argument<Callback<>>(options, 0), argument<Callback<>>(options, 1)};
  // An option that is left out reads as 0 or empty. So the count starts at 1 at least, `most`
  // keeps its default, and a `chain` of 0 leaves the choice to openPurchase().
  choice.first = std::max<int64_t>(argument<int64_t>(options, 2), 1);
  if (const auto most = argument<int64_t>(options, 3)) choice.most = most;
  choice.buyText = argument<std::string>(options, 4);
  choice.chain = argument<int64_t>(options, 5);
  ShopManager::openQuickPurchase(itemId, choice);
}
static void OpenQuickBuyMoreNShopId(
    const Value& counts, Callback<> bought, Callback<> leave, Callback<> back, bool asksNothing,
    int64_t shopId) {
  // The flag is turned round, as buyQuickly() takes whether to ask. No failure callback is passed,
  // so the caller learns only of success.
  ShopManager::buyQuickly(countsOf(counts), bought, {leave, back}, shopId, {}, !asksNothing);
}

}  // namespace byName
}  // namespace ShopManager

namespace FBManager {  // where others look for it
using ShopManager::askForDuelGrade;
}

MODULE("manager/FBManager", FBManager, knownAs("U2GS_GetShopBuyCondition", askForDuelGrade))
MODULE(
    "manager/ShopManager", ShopManager, byName::GetShopGoodsMsgByNoShopId, byName::OpenQuickBuyNShopId,
    byName::OpenQuickBuyMoreNShopId)

}  // namespace layer
