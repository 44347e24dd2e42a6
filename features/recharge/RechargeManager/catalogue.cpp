/*
 * Holds the catalogue of products and works out their prices, bonuses and order. With SDK login
 * the platform's list comes in through takeProducts(); with other logins knownProducts() has
 * createTestPayList() compose one when a reader finds the list out of date. Both end in
 * setProducts(), which replaces the shared lists and sorts items into packs and offers by their
 * code. renewProducts() only clears the mark and raises the event, so the next reader rebuilds the
 * list. Rates, rebates and the order of packs come from the platform's row in rebateData.
 */
#include "core/EventHandler.h"
#include "core/lookUp.h"
#include "core/print.h"
#include "core/textAndNumbers.h"
#include "features/recharge/RechargeManager/RechargeManagerPrivate.h"
#include "features/vip/VipScreenManager.h"
#include "host/GameConfigManager.h"
#include "host/Log.h"
#include "host/Texts.h"
#include "schema/Host.h"
#include "shared/notices/say.h"
#include "shared/player/PlayerEvents.h"
#include "shared/player/PlayerInfo/PlayerInfo.h"
#include "shared/ways/UIJumpManager/UIJumpManager.h"

namespace layer {

using ScriptCallHost::phrase;

// What is sold for money, and what it gives: packs of diamonds, and offers, which have codes.
namespace RechargeManager {
namespace {

void raise(std::string_view event) { eventHub::emit(event); }
// Not the same as leaving `paid` null: a null one lets RechargeSuccessPanel show, this one keeps
// it away.
void tellNothing() {}

// Their order matters: a code belongs to the first family that it fits.
// clang-format off
const ProductFamily families[] = {
    {.code = "MONTH_CARD", .paid = tellNothing},
    {.code = "HONER_CARD", .paid = tellNothing},
    {.code = "FOREVER_CARD", .most = 2, .paid = [] { raise("RechargeForeverCard"); },
     .item = 181212, .own = {{98}, {288}}, .countsDiamonds = true},
    {.code = "SUBSCRIBE_MONTH", .paid = VipScreenManager::openSubscribed, .item = 181218, .own = {{28}}},
    {.code = "DIRECT_BUY", .most = 3, .item = 181208, .own = {{1, 10}, {3, 30}, {12, 120}}},
    {.code = "WEEKY_CARD",
     .paid = [] {
       say("WeekFinancingBuy03");
       UIJumpManager::jumpTo(232);
     },
     .item = 181211, .own = {{12}}},
    {.code = "VIP_6_MONTH"},
    {.code = "VIP_3_MONTH"},
    {.code = "VIP_1_MONTH"},
    {.code = "AUTO_CODE", .paid = [] { say("小助手订阅成功"); }},
    {.code = "DIRECT_GIFT", .most = 6},
    {.code = "BPCODE", .most = 4, .paid = [] { raise(passPaid); },
     .item = 181226, .own = {{6, 60}, {12, 120}, {18, 180}, {24, 240}}},
    {.code = "GROWTHFUND", .anyCode = true, .paid = tellNothing,
     .item = 190001, .own = {{130, 60}, {260, 120}, {390, 180}, {520, 240}, {650, 300}, {780, 360}}},
    {.code = "FIRSTGIFT", .anyCode = true, .paid = [] { eventHub::emit(firstGiftPaid, true); },
     .item = 191701, .own = {{6}, {30}, {60}, {198}}, .countsDiamonds = true,
     .oneHoldsOthers = true},
    {.code = "CONTINUEGIFT", .paid = [] { raise("ContinueRechargeBtChangeState"); },
     .item = 191711, .own = {{12}}, .countsDiamonds = true},
    {.code = "PRIVILEGEBUY", .anyCode = true, .paid = tellNothing,
     .item = 191801, .own = {{30}, {88}, {28}, {56}, {84}, {112}, {140}, {38}, {38}, {38}}},
    {.code = "XBPCODE", .anyCode = true, .paid = [] { callFeature("NewBattlePassManager.RequestUpdatePlayerInfo"); },
     .item = 191232, .own = {{20}, {40}, {60}, {80}, {100}, {120}, {140}, {160}}},
    {.code = "XSCODE", .anyCode = true, .paid = [] { raise("RefreshPanelByRequestUpdatePlayerInfo"); },
     .item = 234562, .own = {{6}, {12}, {18}, {28}, {58}, {88}, {128}, {328}, {648}, {1280}}},
    {.code = "NDAY_BUY", .anyCode = true, .paid = [] { raise(dailyPackPaid); },
     .item = 192001, .own = {{6}, {30}, {68}, {520}},
     .oneHoldsOthers = true},
};
// clang-format on

bool hasCode(const ProductFamily& family, std::string_view code) {
  // The code may stand anywhere here, while the families below must match from the start. So
  // "XBPCODE1" passes by BPCODE, although it contains it, and reaches XBPCODE.
  if (family.anyCode) return code.find(family.code) != code.npos;
  if (!code.starts_with(family.code)) return false;
  const std::string_view number = code.substr(family.code.size());
  // With `most` = 4, "BPCODE4" fits, but "BPCODE", "BPCODE5" and "BPCODE12" don't. A single digit
  // is compared, so `most` can't go beyond 9.
  return family.most ? number.size() == 1 && number[0] >= '1' && number[0] <= '0' + family.most
                     : number.empty();
}

struct Products {  // the platform sells the same to all accounts
  List<PayItem> packs;
  std::map<std::string, PayItem, std::less<>> offers;  // by code
};
ModuleState<Products> products;

// The mark is kept by account although the products are shared, because our own list contains this
// account's gift packages and day's sale.
struct State {
  bool isListed = false;             // `products` is up to date for this account
  std::map<int64_t, int64_t> gifts;  // ids of gift packages, by their place, which counts from 11
};
AccountState<State> state;

// ---- the table of platforms ----

struct PackColumns {
  // Pointers to the numbered columns of one pack, so that loops can go through a row's packs.
  int64_t rebateRow::*amount, rebateRow::*rebate, rebateRow::*first;
};
using Row = rebateRow;
constexpr PackColumns packColumns[] = {
    {&Row::ammount1, &Row::rebate1, &Row::first1}, {&Row::ammount2, &Row::rebate2, &Row::first2},
    {&Row::ammount3, &Row::rebate3, &Row::first3}, {&Row::ammount4, &Row::rebate4, &Row::first4},
    {&Row::ammount5, &Row::rebate5, &Row::first5}, {&Row::ammount6, &Row::rebate6, &Row::first6},
    {&Row::ammount7, &Row::rebate7, &Row::first7}, {&Row::ammount8, &Row::rebate8, &Row::first8},
    {&Row::ammount9, &Row::rebate9, &Row::first9}, {&Row::ammount10, &Row::rebate10, &Row::first10}};
std::span<const PackColumns> packsOf(const Row& row) {
  // ShowNum says how many columns count. The clamp keeps the span inside the array: -1 gives none,
  // 12 gives all ten.
  return std::span(packColumns).first(std::clamp<int64_t>(row.ShowNum, 0, std::size(packColumns)));
}

// ---- the list of products ----

void setProducts(const std::vector<PayItem>& list) {
  state->isListed = true;
  products->packs.clear();
  products->offers.clear();
  // An item without a code is a pack of diamonds and keeps its place in the list, on which
  // packOrder() and bonusOf() rely. Offers that fit no family are dropped, and of two with the
  // same code the later one stays.
  for (const PayItem& item : list)
    if (item.item_code.empty()) products->packs.push_back(item);
    else if (familyOf(item.item_code)) products->offers.insert_or_assign(item.item_code, item);
}
// Lists our own products, with the gift packages and the day's sale that the server has told.
void createTestPayList() {
  constexpr int64_t giftItems = 181219, beforeFirstGift = 10;
  constexpr int64_t packItems = 181200, furtherPackItems = 181230,
                    firstPacks = 7;  // the next number, 181208, belongs to another offer
  std::vector<PayItem> items;
  // Place 11 becomes "DIRECT_GIFT1" with item 181220, and place 16 "DIRECT_GIFT6" with 181225,
  // just below the items of BPCODE. The price comes from the last three digits of the id: 5003
  // gives 30.
  for (auto [place, id] : state->gifts)
    items.push_back(
        {.item_code = str("DIRECT_GIFT", place - beforeFirstGift),
         .item = str(giftItems + place - beforeFirstGift),
         .discount_price = double(id % 1000 * 10)});
  int64_t place = 0;
  const Row& row = rebateData.Get(ownPlatform).orEmpty();
  // Place 7 gets item 181207, but place 8 gets 181238, from the second range. The price is a whole
  // number, since the division drops the remainder: 65 diamonds cost 6.
  for (const PackColumns& pack : packsOf(row)) {
    const int64_t diamonds = row.*pack.amount;
    ++place;
    items.push_back(
        {.item = str((place <= firstPacks ? packItems : furtherPackItems) + place),
         .name_utf8 = str(diamonds),
         .discount_price = double(diamonds / 10),
         .amount = diamonds});
  }
  // Makes codes that hasCode() accepts: WEEKY_CARD stays as it is, while FOREVER_CARD gives
  // "FOREVER_CARD1" with item 181212 and "FOREVER_CARD2" with 181213.
  for (const ProductFamily& family : families) {
    int64_t number = 0;
    for (const OwnProduct& sold : family.own) {
      ++number;
      const bool isAlone = !family.most && !family.anyCode;
      items.push_back(
          {.item_code = isAlone ? std::string(family.code) : str(family.code, number),
           .item = str(family.item + number - 1),
           .discount_price = sold.price,
           .amount = sold.diamonds});
    }
  }
  // The server's prices replace those in the table, matched by order: DIRECT_BUY1 takes sale[0],
  // DIRECT_BUY2 sale[1]. Until the sale is known, the prices from the table stay.
  int64_t number = 0;
  const auto& sale = daySalePacks();
  for (PayItem& item : items)
    if (item.item_code.starts_with("DIRECT_BUY") && number < sale.size()) {
      item.discount_price = double(sale[number].m_price);
      item.amount = sale[number].m_gold;
      ++number;
    }
  setProducts(items);
}
// Readers of the products go through here, so that our own list is built in time. With SDK login
// it returns what the platform listed last, even if the mark is cleared.
const Products& knownProducts() {
  if (!state->isListed && GameConfigManager::loginType() != LOGIN_TYPE::SDK) createTestPayList();
  return *products;
}

}  // namespace

// The pointer leads into the constant table, so it stays valid when products are listed anew.
const ProductFamily* familyOf(std::string_view code) {
  auto family =
      std::ranges::find_if(families, [code](const ProductFamily& family) { return hasCode(family, code); });
  return family == std::end(families) ? nullptr : &*family;
}

// The lists are replaced before the event, so listeners already read the new products.
void takeProducts(const std::vector<PayItem>& items) {
  setProducts(items);
  raise(listed);
}
void requestProducts() { PlatformInterface::GetPayList(true, "cash"); }
static const EventHandler login{PlayerInfo::known, [] {
                                  if (GameConfigManager::loginType() == LOGIN_TYPE::SDK) requestProducts();
                                }};

// The mark must be cleared before the event; otherwise listeners that read at once would get the
// old list.
void renewProducts() {
  state->isListed = false;
  raise(listed);
}

// Searches by item, not by code. Packs come first and win if an offer has the same item.
const PayItem* findProduct(std::string_view item) {
  const Products& sold = knownProducts();
  for (const PayItem& pack : sold.packs)
    if (pack.item == item) return &pack;
  for (const auto& [code, offer] : sold.offers)
    if (offer.item == item) return &offer;
  return nullptr;
}

const List<PayItem>& packs() { return knownProducts().packs; }
LookupResult<PayItem> offeredProduct(std::string_view code) {
  const auto& offers = knownProducts().offers;
  return lookUp(offers, code);
}

int64_t payingPlatform() {
  return GameConfigManager::loginType() == LOGIN_TYPE::SDK ? PlatformInterface::GetPlatformID() : ownPlatform;
}
// moneyProportion is diamonds per 100 units of money: at 1000, a price of 6 gives 60. Fractions
// are rounded up.
int64_t diamondsFor(double money) {
  return math::ceil(money * double(rebateData.Get(payingPlatform()).orEmpty().moneyProportion) / 100);
}
int64_t moneyForRoundedDown(int64_t diamonds) {
  const int64_t proportion = rebateData.Get(payingPlatform()).orEmpty().moneyProportion;
  // The check avoids a division by zero when the row is missing or has no rate.
  return proportion > 0 ? math::product(diamonds, 100) / proportion : 0;
}
// Adds 1 if the division left a remainder. At a proportion of 1000, 60 diamonds cost 6, and 65
// cost 7, where moneyForRoundedDown() gives 6.
int64_t moneyFor(int64_t diamonds) {
  const int64_t floor = moneyForRoundedDown(diamonds);
  const int64_t proportion = rebateData.Get(payingPlatform()).orEmpty().moneyProportion;
  return floor + (proportion > 0 && math::product(diamonds, 100) % proportion > 0);
}

std::optional<Rebate> rebateFor(int64_t platformId, int64_t amount) {
  auto row = rebateData.Get(platformId);
  if (!row) {
    printError(str("平台返利表为空platID=", platformId));
    return {};
  }
  // The search goes on after a match, so the last shown column with this amount counts.
  std::optional<Rebate> rebate;
  for (const PackColumns& pack : packsOf(*row))
    if ((*row).*pack.amount == amount) rebate = {amount, (*row).*pack.rebate, (*row).*pack.first};
  if (!rebate) print(str("平台返利表错误platID=", platformId, "amount=", amount));
  return rebate;
}
// Takes the first list in the row's `order` and skips places that don't exist or repeat. With six
// packs, 3, 1, 3, 9 becomes 3, 1, and the other packs are left out. If nothing usable remains, all
// packs follow in their own order.
List<int64_t> packOrder() {
  const int64_t count = packs().size();
  List<int64_t> order;
  const auto& wanted = rebateData.Get(payingPlatform()).orEmpty().order;
  if (!wanted.empty())
    for (int64_t place : wanted[0])
      if (place >= 1 && place <= count && !contains(order, place)) order.push_back(place);
  if (order.empty())
    for (int64_t place = 1; place <= count; ++place) order.push_back(place);
  return order;
}
Bonus bonusOf(std::string_view item) {
  const auto& all = packs();
  const auto pack = std::ranges::find(all, item, &PayItem::item);
  // Asking for the row here keeps rebateFor() from printing an error for a platform that isn't in
  // the table.
  if (pack == all.end() || !rebateData.Get(payingPlatform())) return {};
  const auto rebate = rebateFor(payingPlatform(), pack->amount);
  if (!rebate) return {};
  // Counts from 0, unlike the places in packOrder(). Flags of 5, binary 101, mean that the first
  // and third packs have used up their first bonus.
  const int64_t place = pack - all.begin();  // its bit in rechargeFlags: whether the first bonus is used up
  // The limit keeps the shift within the 63 value bits of the number; later packs get the ordinary
  // rebate.
  const bool isFirst = place < 63 && !(PlayerInfo::record().rechargeFlags >> place & 1) && rebate->first > 0;
  // The first bonus replaces the rebate and isn't added to it. A negative rebate counts as 0.
  return {isFirst ? rebate->first : std::max<int64_t>(rebate->rebate, 0), isFirst};
}
// Without rounding, a sum such as 6.0000001 would fail the test for a whole number; so it shows as
// 6, while 6.5 keeps its fraction.
std::string priceText(double money) {
  const double exact = rounded(money, 2);  // prices and their sums may be off by tiny fractions
  const int64_t whole = math::floor(exact);
  return phrase("Currency_type") + (exact == double(whole) ? str(whole) : str(exact));
}

namespace {

void GS2U_gift_package_buy(const msg::GS2U_gift_package_buy& all) {
  // The message replaces all gifts. They must be stored before renewProducts(), whose listeners
  // may rebuild the list from them at once.
  state->gifts.clear();
  for (const auto& gift : all.m_infoList) state->gifts.insert_or_assign(gift.m_index, gift.m_id);
  renewProducts();
}

const Handlers handlers{GS2U_gift_package_buy};

}  // namespace
}  // namespace RechargeManager
}  // namespace layer
