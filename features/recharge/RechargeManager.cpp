/*
 * Sells products for real money: keeps the product list, starts payments, works out diamonds and
 * bonuses, and runs the day's direct sale. Lists come from the platform through updatePayList or,
 * when the login isn't by SDK, are built by createTestPayList as soon as known() needs them. Pay
 * looks an item up, holds it back for a moment and hands it to the browser or the platform; the
 * server's answer then arrives in GS2U_NewRechargeResult2. Server news about gifts and the sale is
 * kept in the account's state and makes our own list outdated, so that it is built anew at the
 * next look.
 */
#include "features/recharge/RechargeManager.h"

#include "core/Hears.h"
#include "core/Module.h"
#include "core/helper.h"
#include "core/message.h"
#include "core/print.h"
#include "core/timer.h"
#include "features/guides/GuideManager.h"
#include "features/login/AntiAddictionSysManager.h"
#include "features/menu/MainMenuEntry.h"
#include "features/passes/BattlePassManager.h"
#include "features/passes/DayGiftRechargeManager.h"
#include "features/player/HearsVariants.h"
#include "features/player/PlayerInfo.h"
#include "features/player/VariantDataSetInfo.h"
#include "features/recharge/FirstOrDayRechargeManager.h"
#include "features/testers/GmLine.h"
#include "features/vip/VipMainManager.h"
#include "features/ways/JumpTarget.h"
#include "features/ways/UIJumpManager.h"
#include "host/GameConfigManager.h"
#include "host/Log.h"
#include "host/PlatformToGame.h"
#include "host/PlayerPrefs.h"
#include "host/Texts.h"
#include "schema/Host.h"
#include "schema/LifeCardManager.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/PopupManager.h"
#include "shared/notices/say.h"
#include "shared/screens/CommonUI/Cells.h"

using ScriptCallHost::String;

namespace RechargerManager {
namespace {

// Stands for the platform wherever the login isn't by SDK, and names the table row that our own
// packs are taken from.
constexpr int64_t ownPlatform = 10744;
// The menu entry, the jump and openDayDirectPanel all go by this gate, so they open and close
// together.
constexpr Gate dayDirect{.functionId = 91, .switchId = 30};

// ---- products ----

struct Sold {
  // Price and diamonds of one product. The item number isn't here, as it follows from the place in
  // the family's list.
  double price = 0;
  int64_t diamonds = 0;
};
// What is sold besides packs of diamonds, in the order in which the codes are told apart. Where the publisher's
// platform isn't there, the products are our own: those from `item` on, at these prices.
struct Family {
  std::string_view code;
  int64_t most = 0;          // "BPCODE1" to "BPCODE4"; 0: the code has no number
  bool anyCode = false;      // that contains it
  // Null and tellNothing differ: with null the usual success card opens, with tellNothing the
  // player sees nothing from here.
  void (*paid)() = nullptr;  // in place of the card that tells of success
  // Numbers count up from this one in the order of `own`: BPCODE2 is the second, so its item is
  // 181227, at 12 with 120 diamonds. Inserting a product in the middle would shift the items of
  // those behind it.
  int64_t item = 0;
  std::initializer_list<Sold> own = {};
  bool countsDiamonds = false;  // what testers recharge instead
};
void raise(std::string_view event) { iochandler::onmsg(event); }
void tellNothing() {}

// clang-format off
const Family families[] = {
    {.code = "MONTH_CARD", .paid = tellNothing},
    {.code = "HONER_CARD", .paid = tellNothing},
    {.code = "FOREVER_CARD", .most = 2, .paid = [] { raise("RechargeForeverCard"); },
     .item = 181212, .own = {{98}, {288}}, .countsDiamonds = true},
    {.code = "SUBSCRIBE_MONTH", .paid = VipMainManager::OpenSubscribeSuccessPanel, .item = 181218, .own = {{28}}},
    {.code = "DIRECT_BUY", .most = 3, .item = 181208, .own = {{1, 10}, {3, 30}, {12, 120}}},
    {.code = "WEEKY_CARD",
     .paid = [] {
       say("WeekFinancingBuy03");
       UIJumpManager::Jump(232);
     },
     .item = 181211, .own = {{12}}},
    {.code = "VIP_6_MONTH"},
    {.code = "VIP_3_MONTH"},
    {.code = "VIP_1_MONTH"},
    {.code = "AUTO_CODE", .paid = [] { say("小助手订阅成功"); }},
    {.code = "DIRECT_GIFT", .most = 6},
    {.code = "BPCODE", .most = 4,
     .paid = [] {
       BattlePassManager::RequestUpdatePlayerInfo();
       raise(passPaid);
     },
     .item = 181226, .own = {{6, 60}, {12, 120}, {18, 180}, {24, 240}}},
    {.code = "GROWTHFUND", .anyCode = true, .paid = tellNothing,
     .item = 190001, .own = {{130, 60}, {260, 120}, {390, 180}, {520, 240}, {650, 300}, {780, 360}}},
    {.code = "FIRSTGIFT", .anyCode = true, .paid = [] { iochandler::onmsg(firstGiftPaid, true); },
     .item = 191701, .own = {{6}, {30}, {60}, {198}}, .countsDiamonds = true},
    {.code = "CONTINUEGIFT", .paid = [] { raise("ContinueRechargeBtChangeState"); },
     .item = 191711, .own = {{12}}, .countsDiamonds = true},
    {.code = "PRIVILEGEBUY", .anyCode = true, .paid = tellNothing,
     .item = 191801, .own = {{30}, {88}, {28}, {56}, {84}, {112}, {140}, {38}, {38}, {38}}},
    {.code = "XBPCODE", .anyCode = true, .paid = [] { callFeature("NewBattlePassManager.RequestUpdatePlayerInfo"); },
     .item = 191232, .own = {{20}, {40}, {60}, {80}, {100}, {120}, {140}, {160}}},
    {.code = "XSCODE", .anyCode = true, .paid = [] { raise("RefreshPanelByRequestUpdatePlayerInfo"); },
     .item = 234562, .own = {{6}, {12}, {18}, {28}, {58}, {88}, {128}, {328}, {648}, {1280}}},
    {.code = "NDAY_BUY", .anyCode = true, .paid = DayGiftRechargeManager::request,
     .item = 192001, .own = {{6}, {30}, {68}, {520}}},
};
// clang-format on

bool isOf(const Family& family, std::string_view code) {
  // A family with `anyCode` matches anywhere in the text, the others only from its start. With
  // most = 4 just one digit from 1 to 4 may follow, so "BPCODE5" and "BPCODE12" fail; with most =
  // 0 nothing may follow.
  if (family.anyCode) return code.find(family.code) != code.npos;
  if (!code.starts_with(family.code)) return false;
  const std::string_view number = code.substr(family.code.size());
  return family.most ? number.size() == 1 && number[0] >= '1' && number[0] <= '0' + family.most
                     : number.empty();
}
const Family* familyOf(std::string_view code) {
  // The first match wins, so the order of the table counts. "XBPCODE1" passes by BPCODE, as it
  // doesn't start with it, and reaches XBPCODE.
  auto family = std::ranges::find_if(families, [code](const Family& family) { return isOf(family, code); });
  return family == std::end(families) ? nullptr : &*family;
}

struct Products {  // the platform sells the same to all accounts
  // Their order matters beyond display: bonusOf takes a pack's place here as its bit in the
  // player's recharge flag, and packOrder gives places in this list.
  List<PayItem> packs;
  std::map<std::string, PayItem, std::less<>> offers;                 // by code
  std::map<int64_t, bool> inBrowser{{11075, false}, {10848, false}};  // platforms whose players may pay there
};
ModuleState<Products> products;

struct State {
  // False makes known() build our list again at the next look. With an SDK login it changes
  // nothing there, as only the platform's list counts then.
  bool isListed = false;             // what we sell ourselves
  std::map<int64_t, int64_t> gifts;  // packages, by their place from 11 on
  List<msg::DayDirectPack> sale;     // of the day
  // Pack 1 is at index 0; a value of 1 means taken. It holds just for the date of takenAt.
  std::array<int64_t, dayPacks> taken{};
  double takenAt = 0;
  std::map<std::string, double, std::less<>> paying;     // items that can't be bought once more until then
  std::map<std::string, int64_t, std::less<>> promised;  // the diamonds of packs that were paid for
};
AccountState<State> state;

// ---- the table of platforms ----

struct PackColumns {
  // Pointers to the three columns that describe one pack, so that loops can walk over numbered
  // columns of the table as if they were a list.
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
  // ShowNum says how many of the columns are in use. It is forced into the range of the list: 12
  // gives all ten, -1 gives none.
  return std::span(packColumns).first(std::clamp<int64_t>(row.ShowNum, 0, std::size(packColumns)));
}

// ---- the list of products ----

void list(const std::vector<PayItem>& list) {
  // Set before the lists are filled, so that known() won't start building our own over them.
  state->isListed = true;
  products->packs.clear();
  products->offers.clear();
  // No code means a pack of diamonds. An item whose code belongs to no family is dropped, and of
  // two with the same code the later one stays.
  for (const PayItem& item : list)
    if (item.item_code.empty()) products->packs.push_back(item);
    else if (familyOf(item.item_code)) products->offers.insert_or_assign(item.item_code, item);
}
void updatePayList(const std::vector<PayItem>& items) {
  list(items);
  raise(listed);
}
void requestPayList() { PlatformInterface::GetPayList(true, "cash"); }

// Our own, with what the server sells right now.
void createTestPayList() {
  // Places begin at 11, so place 11 becomes DIRECT_GIFT1 with item 181220. The price comes from
  // the last three digits of the package's id: one that ends in 003 costs 30.
  constexpr int64_t giftItems = 181219, firstGift = 10;
  constexpr int64_t packItems = 181200, furtherPackItems = 181230,
                    firstPacks = 7;  // 181208 is another offer's
  std::vector<PayItem> items;
  for (auto [place, id] : state->gifts)
    items.push_back(
        {.item_code = str("DIRECT_GIFT", place - firstGift),
         .item = str(giftItems + place - firstGift),
         .discount_price = double(id % 1000 * 10)});
  int64_t place = 0;
  // The row is that of ownPlatform. Place 7 gets item 181207, but place 8 gets 181238, as the
  // numbers jump after firstPacks. A pack of 60 diamonds costs 6.
  const Row& row = rebateData.Get(ownPlatform).orEmpty();
  for (const PackColumns& pack : packsOf(row)) {
    const int64_t diamonds = row.*pack.amount;
    ++place;
    items.push_back(
        {.item = str((place <= firstPacks ? packItems : furtherPackItems) + place),
         .name_utf8 = str(diamonds),
         .discount_price = double(diamonds / 10),
         .amount = diamonds});
  }
  for (const Family& family : families) {
    int64_t number = 0;
    for (const Sold& sold : family.own) {
      ++number;
      // A family whose code takes no number is listed under the bare code, such as WEEKY_CARD.
      // Otherwise the number is added, as isOf expects it: FOREVER_CARD1, FOREVER_CARD2.
      const bool isAlone = !family.most && !family.anyCode;
      items.push_back(
          {.item_code = isAlone ? std::string(family.code) : str(family.code, number),
           .item = str(family.item + number - 1),
           .discount_price = sold.price,
           .amount = sold.diamonds});
    }
  }
  // The day's sale replaces price and diamonds of the DIRECT_BUY products, one by one in order. If
  // the server has told of fewer packs, the remaining products keep the values of the table.
  int64_t number = 0;
  for (PayItem& item : items)
    if (item.item_code.starts_with("DIRECT_BUY") && number < state->sale.size()) {
      item.discount_price = double(state->sale[number].m_price);
      item.amount = state->sale[number].m_gold;
      ++number;
    }
  list(items);
}
void relist() {
  // Only marks the list as outdated. Whoever hears the event and asks for products gets the new
  // list through known(), so the state must be up to date before this is called.
  state->isListed = false;
  raise(listed);
}
const Products& known() {
  // Building is put off until someone asks, so several pieces of news in a row cost one build.
  // With an SDK login the list stays as it is until updatePayList brings another.
  if (!state->isListed && GameConfigManager::loginType() != LOGIN_TYPE::SDK) createTestPayList();
  return *products;
}

// Searches by item number, packs first, unlike offer(), which goes by code. The pointer leads into
// the lists and is no longer valid once list() has cleared them, so copy what must last.
const PayItem* find(std::string_view item) {
  const Products& sold = known();
  for (const PayItem& pack : sold.packs)
    if (pack.item == item) return &pack;
  for (const auto& [code, offer] : sold.offers)
    if (offer.item == item) return &offer;
  return nullptr;
}

// ---- paying ----

// In the browser everything is encoded, and a blank is a plus.
std::string encoded(std::string_view text) {
  std::string all;
  for (const char letter : text) {
    // A char may be negative, and the shift below would then give an index outside the digits. As
    // an unsigned byte, 0xE5 becomes "%E5"; a letter of several bytes in UTF-8 is encoded byte by
    // byte.
    const auto code = static_cast<unsigned char>(letter);
    constexpr std::string_view digits = "0123456789ABCDEF", plain = ".-";
    const bool isPlain = (code >= '0' && code <= '9') || (code >= 'A' && code <= 'Z') ||
                         (code >= 'a' && code <= 'z') || plain.find(letter) != plain.npos;
    if (isPlain) all += letter;
    else if (letter == ' ') all += '+';
    else all += {'%', digits[code >> 4], digits[code & 15]};
  }
  return all;
}

bool paysInBrowser() {
  // All four must hold: the platform is known, the server has switched it on, the device isn't
  // Android, and the page's address is https, as the account's token goes into the query.
  auto platform = products->inBrowser.find(GetPlatformID());
  return platform != products->inBrowser.end() && platform->second && host::Platform() != "Android" &&
         GameConfigManager::GetChargePage().address.starts_with("https://");
}
void openChargePage(std::string_view item) {
  const auto page = GameConfigManager::GetChargePage();
  const auto& me = PlayerInfo::me();
  // The page gets "-1" in place of an empty device id or token, so these fields are never blank.
  auto orNone = [](const std::string& text) { return text.empty() ? "-1" : text; };
  const std::string device = orNone(PlatformInterface::GetDevice().m_deviceId);
  const std::pair<std::string_view, std::string> query[] = {
      {"goodsid", std::string(item)},
      {"serverid", str(PlayerPrefs::GetInt("ServerID"))},
      {"servername", PlayerPrefs::GetString("ServerName")},
      {"roleid", str(me.id)},
      {"rolename", me.name},
      {"level", str(me.level)},
      {"appid", page.appId},
      {"appversion", PlatformToGame::getVersionName()},
      {"appkey", page.appKey},
      {"idfa", device},
      {"idfv", device},
      {"imei", device},
      {"access_token", orNone(PlatformInterface::GetAccount().m_accessToken)}};
  std::string address = page.address;
  // The first field follows a question mark, the others an ampersand. Only values are encoded; the
  // names consist of plain letters and underscores.
  char next = '?';
  for (const auto& [name, value] : query) {
    address += str(next, name, '=', encoded(value));
    next = '&';
  }
  PlatformInterface::OpenUrlByBrowser(address);
}

// In the editor testers are given what they buy.
void rechargeAsTester(const PayItem& product) {
  const Family* family = familyOf(product.item_code);
  // Families with countsDiamonds send the diamonds that the price buys at the platform's rate. The
  // rest send ten times the price: a product at 12 sends 120. Packs have no family and go under
  // "tt".
  const int64_t amount = family && family->countsDiamonds ? MoneyToYuanbao(product.discount_price)
                                                          : math::round(product.discount_price * 10);
  GmLine::command("recharge1", amount, ownPlatform, family ? product.item_code : "tt", product.item);
}

// One tap, one payment. Nobody tells when the player has given it up, and news of what they have now follows
// the good answer.
constexpr double untilShown = 3, untilNews = 10;
void holdBack(const std::string& item, double seconds) { state->paying[item] = timer::time() + seconds; }
bool isHeldBack(std::string_view item) {
  const auto held = state->paying.find(item);
  if (held == state->paying.end()) return false;
  const double left = held->second - timer::time();
  // Time left can't exceed the longest hold. If the clock is set back by an hour, an item held for
  // 3 seconds would have 3603 left; it counts as free instead of staying locked for that hour.
  return 0 < left && left <= untilNews;  // the clock may have been set
}

}  // namespace

const List<PayItem>& packs() { return known().packs; }
Found<PayItem> offer(std::string_view code) {
  const auto& offers = known().offers;
  auto found = offers.find(code);
  return found == offers.end() ? nullptr : &found->second;
}

bool Pay(std::string_view item) {
  constexpr int64_t withoutPayments = 10900;
  if (GetPlatformID() == withoutPayments) {
    say("该版本不能充值");
    return false;
  }
  const PayItem* found = find(item);
  // An unknown item and one that is still held back end the same way, without a word to the
  // player.
  if (!found || isHeldBack(item)) return false;
  // A copy, because the pointer leads into lists that can be cleared before the callback below has
  // run.
  const PayItem product = *found;
  // Kept now, as bonusOf depends on the recharge flag, which may differ once the pack is paid for.
  // A pack of 60 with a first bonus of 60 is noted as 120. Another payment for the same pack
  // overwrites it.
  if (product.item_code.empty())
    state->promised[product.item] = math::sum(product.amount, bonusOf(product.item).diamonds);
  if (host::Platform() == "WindowsEditor") rechargeAsTester(product);
  if (paysInBrowser()) {
    holdBack(product.item, untilShown);
    openChargePage(product.item);
    return true;
  }
  // True from RechargeRemind means that no payment began, so the result is turned round. The price
  // is rounded up to whole units for it: 0.5 counts as 1. The hold starts inside the callback, so
  // a payment that is stopped here doesn't lock the item.
  return !AntiAddictionSysManager::RechargeRemind(math::ceil(product.discount_price), [product] {
    holdBack(product.item, untilShown);
    PlatformInterface::Pay(product.item, product.name_utf8, "cash", 1, product.discount_price);
  });
}

// The player reads what the card gives for the days that they have missed.
void BuyFoverCard(int64_t id) {
  constexpr int64_t big = 2;
  auto card = LifeCardData.Get(id);
  if (!card) return;
  // The first day misses nothing. On day 5 four days are missed, or 3 if DayMax is 3. The inner
  // max keeps the upper bound from falling below 0, which clamp doesn't allow.
  const int64_t missed = std::clamp<int64_t>(
      VariantDataSetInfo::info().Service_State_Day - 1, 0, std::max<int64_t>(card->DayMax, 0));
  // The amount is the fifth number of the first award, so both lists are checked for length first.
  // With 100 a day and 4 missed days the question names 400; with nothing to give back, another
  // text without a number is used.
  const bool hasDaily = !card->DailyAward.empty() && card->DailyAward[0].size() > 4;
  const int64_t back = hasDaily ? math::product(missed, card->DailyAward[0][4]) : 0;
  const std::string question =
      back > 0 ? String(id == big ? "ZhongShenKa_makeSure04" : "ZhongShenKa_makeSure02", back)
               : String(id == big ? "ZhongShenKa_makeSure03" : "ZhongShenKa_makeSure01");
  CommonNotice::SimpleConfirm(question, [id] {
    // The offer is looked up only after the player has agreed, so it is the product as listed at
    // that moment. If it is no longer sold, nothing happens.
    if (auto product = offer(id == big ? "FOREVER_CARD2" : "FOREVER_CARD1")) Pay(product->item);
  });
}

int64_t GetPlatformID() {
  return GameConfigManager::loginType() == LOGIN_TYPE::SDK ? PlatformInterface::GetPlatformID() : ownPlatform;
}
int64_t MoneyToYuanbao(double money) {
  // Rounds up to whole diamonds. With a proportion of 1000, money of 6 gives 60 and 6.01 gives 61.
  return math::ceil(money * double(rebateData.Get(GetPlatformID()).orEmpty().moneyProportion) / 100);
}
int64_t YuanbaoToMoneyFloor(int64_t diamonds) {
  // The way back, rounded down: at a proportion of 1000, 65 diamonds give 6. The check keeps a
  // proportion of 0 from dividing.
  const int64_t proportion = rebateData.Get(GetPlatformID()).orEmpty().moneyProportion;
  return proportion > 0 ? math::product(diamonds, 100) / proportion : 0;
}
int64_t YuanbaoToMoney(int64_t diamonds) {
  const int64_t floor = YuanbaoToMoneyFloor(diamonds);
  const int64_t proportion = rebateData.Get(GetPlatformID()).orEmpty().moneyProportion;
  // Adds one if anything was cut off: 65 diamonds at a proportion of 1000 leave a remainder, so 6
  // becomes 7, while 60 stay at 6.
  return floor + (proportion > 0 && math::product(diamonds, 100) % proportion > 0);
}

// Compares the pack's diamonds, not its price in money. Only columns within ShowNum are looked at,
// and if two have the same amount the later one counts. Empty if there is no row or no such pack.
std::optional<Rebate> getRebateDataByPrice(int64_t platformId, int64_t amount) {
  auto row = rebateData.Get(platformId);
  if (!row) {
    print_e(str("平台返利表为空platID=", platformId));
    return {};
  }
  std::optional<Rebate> rebate;
  for (const PackColumns& pack : packsOf(*row))
    if ((*row).*pack.amount == amount) rebate = {amount, (*row).*pack.rebate, (*row).*pack.first};
  if (!rebate) print(str("平台返利表错误platID=", platformId, "amount=", amount));
  return rebate;
}
// Places count from 1. Those outside the list and repeated ones are skipped: with four packs, an
// order of 3, 9, 3, 1 gives 3, 1, and packs that it doesn't name are left out. If nothing remains,
// all packs come in the order of the list.
List<int64_t> packOrder() {
  const int64_t count = packs().size();
  List<int64_t> order;
  const auto& told = rebateData.Get(GetPlatformID()).orEmpty().order;
  if (!told.empty())
    for (int64_t place : told[0])
      if (place >= 1 && place <= count && !contains(order, place)) order.push_back(place);
  if (order.empty())
    for (int64_t place = 1; place <= count; ++place) order.push_back(place);
  return order;
}
Bonus bonusOf(std::string_view item) {
  const auto& all = packs();
  const auto pack = std::ranges::find(all, item, &PayItem::item);
  // Looks for the row first, so that a platform without one gives no bonus and doesn't reach the
  // error message of getRebateDataByPrice.
  if (pack == all.end() || !rebateData.Get(GetPlatformID())) return {};
  const auto rebate = getRebateDataByPrice(GetPlatformID(), pack->amount);
  if (!rebate) return {};
  const int64_t place = pack - all.begin();
  // Each pack has one bit, by its place from 0 on; a set bit means that the first bonus is used
  // up. A flag of 5 has bits 0 and 2, so the second pack can still give it. Places from 63 on get
  // no first bonus, which keeps the shift in range.
  const bool isFirst = place < 63 && !(PlayerInfo::me().rechargeflag >> place & 1) && rebate->first > 0;
  return {isFirst ? rebate->first : std::max<int64_t>(rebate->rebate, 0), isFirst};
}
int64_t promised(std::string_view item) {
  // What Pay noted comes first, as it includes the bonus at that time. Without a note the plain
  // amount of the pack is returned, and 0 for an item that isn't a pack.
  const auto told = state->promised.find(item);
  if (told != state->promised.end()) return told->second;
  const auto pack = std::ranges::find(packs(), item, &PayItem::item);
  return pack == packs().end() ? 0 : pack->amount;
}
std::string priceText(double money) { return String("Currency_type") + CommonUI::GetNumber(money); }

void showRechargePanel(Callback<> back) {
  VipMainManager::RequestOpenVipMainPanel(VipMainManager::PanelNum::Recharge, std::move(back));
}
void GoVipPanel(Callback<> leave, Callback<> back) {
  leave();
  VipMainManager::RequestOpenVipMainPanel(VipMainManager::PanelNum::VipWelfare, std::move(back));
}

// ---- the day's sale ----

const List<msg::DayDirectPack>& dayDirectPacks() { return state->sale; }
bool isDayPackTaken(int64_t number) {
  // Marks of an earlier date don't count, so all packs are free again after midnight even before
  // the server sends news. The number must lie between 1 and dayPacks; at() throws for others.
  return state->taken.at(number - 1) == 1 && timer::IsSameDate(state->takenAt, timer::time());
}
bool CheckHide() {
  // Hidden for two reasons: the day's first recharge reward hasn't been collected yet, or all
  // packs have been taken today. One free pack is enough to show the sale.
  if (!FirstOrDayRechargeManager::CurDayFirstRewardHasGetted(1)) return true;
  for (int64_t number = 1; number <= dayPacks; ++number)
    if (!isDayPackTaken(number)) return false;
  return true;
}
void openDayDirectPanel(Callback<> back) {
  if (!dayDirect.isOpen()) {
    say("1元秒杀活动暂未开启");
    // The caller still gets its way back when the sale is closed, or its screen would wait for a
    // panel that doesn't open.
    return back();
  }
  // Asks for the packs each time, so the panel shows current prices; GS2U_RebateItemCfgList stores
  // the answer.
  send(
      msg::U2GS_RebateItemCfgList{}, awaiting<msg::GS2U_RebateItemCfgList>,
      DayDirectRechargePanel.onceTold(std::move(back)));
}

namespace {

// ---- the server ----

void openRechargeScuessPanel(const msg::GS2U_NewRechargeResult2& result) {
  const PayItem* product = find(result.m_itemid);
  // Without a listed product nothing is shown, though the caller still sends its events.
  if (!product) return;
  const Family* family = familyOf(product->item_code);
  if (family && family->paid) return family->paid();
  // The result is captured by value, as the window waits its turn and may open after this message
  // is gone.
  PopupManager::PushWindow(PopupManager::EOldLvUp, [result] { RechargeSucess.Open(result); });
}

void GS2U_NewRechargeResult2(const msg::GS2U_NewRechargeResult2& result) {
  constexpr int64_t silent[] = {145005, 145006};
  print(str("recharge result ", result.m_code, " of ", result.m_itemid));
  const PayItem* product = find(result.m_itemid);
  // A bought offer stays locked for untilNews, so it can't be paid for twice before the server
  // tells that the player has it. Packs may be bought again at once, and after a failure the item
  // is free as well.
  if (result.m_code == 0 && product && !product->item_code.empty()) holdBack(product->item, untilNews);
  else state->paying.erase(result.m_itemid);
  if (result.m_code == 0) {
    guarded([&] { openRechargeScuessPanel(result); });
    // Refusals are shown only if they have a text and aren't among the silent codes.
    raise("ShowGrowthFundBtn");
  } else if (!contains(silent, result.m_code) && ErrorMessageData.Get(result.m_code)) {
    refused(result.m_code);  // the platform has told of those without a text
  }
  // Sent for success and failure alike, and after the hold is updated, so that listeners who ask
  // again see the new state.
  raise(answered);
  PlatformInterface::PaymentEnded();
}

void GS2U_RebateItemCfgList(const msg::GS2U_RebateItemCfgList& reply) {
  state->sale = reply.m_infoList;
  // Prices of the DIRECT_BUY products come from this sale, so the list has to be made anew after
  // it is stored.
  relist();
}

// The day's sale was locked while there was nothing for the player to buy.
void appear() {
  if (GuideManager::isServerOpen(dayDirect.functionId) && !CheckHide())
    GuideManager::MarkOpen(dayDirect.functionId);
}
void GS2U_recharge_buy(const msg::GS2U_recharge_buy& news) {
  // Marks and time must both be in place before appear() runs, as it asks CheckHide, which reads
  // them through isDayPackTaken.
  state->taken = {news.m_daily_finish1, news.m_daily_finish2, news.m_daily_finish3, news.m_daily_finish4};
  state->takenAt = timer::time();
  appear();
  raise(dayDirectChanged);
}

void GS2U_tdpy_ios_notice(const msg::GS2U_tdpy_ios_notice& news) {
  // The message is the whole list: platforms that it doesn't name are switched off, and ids that
  // weren't known are added.
  for (auto& [platform, on] : products->inBrowser) on = false;
  for (int64_t platform : news.m_id_list) products->inBrowser[platform] = true;
}
void GS2U_gift_package_buy(const msg::GS2U_gift_package_buy& all) {
  // Replaces all earlier packages, so one that the server leaves out is no longer sold. If a place
  // comes twice, the later package wins.
  state->gifts.clear();
  for (const auto& gift : all.m_infoList) state->gifts.insert_or_assign(gift.m_index, gift.m_id);
  relist();
}

const Handlers handlers{
    GS2U_NewRechargeResult2, GS2U_RebateItemCfgList, GS2U_recharge_buy, GS2U_tdpy_ios_notice,
    GS2U_gift_package_buy};

// ---- what others see ----

const HearsVariants firstRecharge{FirstOrDayRechargeManager::firstMade, appear};

// The button is there while CheckHide finds something to buy. Its red mark looks at the last pack
// alone and goes out once that one is taken, even if others are left.
const MainMenuEntry entry{
    {.name = "DayDirectBtn",
     .gate = dayDirect,
     .shows = [] { return !CheckHide(); },
     .red = [] { return !isDayPackTaken(dayPacks); }}};

// Leads to the same function as other ways in, so a jump to a closed sale also gets the notice and
// returns at once.
const JumpTarget jump{{dayDirect.functionId}, [](const Jumped& to) { openDayDirectPanel(to.back); }};

}  // namespace
}  // namespace RechargerManager

MODULE(
    "manager/RechargeManager", RechargerManager, updatePayList, requestPayList, CheckHide, IsAwardGetted,
    SetAwardGetted, Pay, openDayDirectPanel, ShowSOYMainRedPoint, ReturnId_HasSOYRewardCanGet,
    ShowSOYRedPointById)
