#include "features/recharge/RechargeManager/RechargeManager.h"

#include "core/EventHandler.h"
#include "core/Module.h"
#include "core/lookUp.h"
#include "core/message.h"
#include "core/print.h"
#include "core/textAndNumbers.h"
#include "core/timer.h"
#include "features/login/AntiAddictionManager.h"
#include "features/recharge/RechargeManager/RechargeManagerPrivate.h"
#include "features/vip/LifeCardManager.h"
#include "features/vip/VipScreenManager.h"
#include "host/GameConfigManager.h"
#include "host/Log.h"
#include "host/PlatformToGame.h"
#include "host/PlayerPrefs.h"
#include "host/Texts.h"
#include "schema/Host.h"
#include "schema/LifeCardManager.h"
#include "screens/RedrawEvent.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/PopupManager.h"
#include "shared/notices/say.h"
#include "shared/notices/unlessChanged.h"
#include "shared/player/Me.h"
#include "shared/player/PlayerEvents.h"
#include "shared/player/ServerValueManager.h"

namespace layer {

using ScriptCallHost::phrase;

namespace RechargeManager {
namespace {

struct Platforms {  // by id: whether their players pay in the browser
  std::map<int64_t, bool> inBrowser{{11075, false}, {10848, false}};
};
ModuleState<Platforms> platforms;

// For how many seconds the same item can't be bought again: until the platform's window shows, and until the
// server has told of a purchase.
constexpr double untilShown = 3, untilNews = 10;
using Until = std::map<std::string, double, std::less<>>;  // by item: when it can be bought again
struct BegunPayment {
  std::string itemOrFamily;  // the item, or the family that is held back with it
  int64_t open = 0;          // payments without a result: a bank or a parent may still agree
  int64_t diamonds = 0;      // of a pack, with the bonus that the player saw
  int64_t money = 0;
  int64_t uncounted = 0;    // payments that the month's sum may still lack
  int64_t monthBefore = 0;  // the month's sum without them
};
struct State {
  // By item; by family where one purchase holds back all others of it:
  Until paying;                              // items whose payment has just begun
  Until bought;                              // bought items of which the server hasn't told yet
  List<BoughtDiamonds> unread;               // the player hasn't read of these successes yet
  List<msg::GS2U_NewRechargeResult2> early;  // came before the server has told who has logged in
};
AccountState<State> state;

// The last payment of each item. They outlast a login, as the bank may still agree afterwards.
using Payments = std::map<std::string, BegunPayment, std::less<>>;
ModuleState<std::map<int64_t, Payments>> paymentsByPlayer;
Payments& payments() { return (*paymentsByPlayer)[PlayerInfo::me().id]; }

// The browser wants all characters encoded but letters, digits, dots and hyphens, and a plus for a blank.
std::string encoded(std::string_view text) {
  std::string all;
  for (const char letter : text) {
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
  auto platform = lookUp(platforms->inBrowser, payingPlatform());
  return platform && *platform && host::Platform() != "Android" &&
         GameConfigManager::GetChargePage().address.starts_with("https://");
}
void openChargePage(std::string_view item) {
  const auto page = GameConfigManager::GetChargePage();
  const auto& me = PlayerInfo::me();
  std::string device = PlayerPrefs::GetString("m_deviceId", PlatformInterface::GetDevice().m_deviceId);
  if (device.empty()) device = "-1";
  // A token that the device keeps may be of an older login, or of another account.
  std::string token = PlatformInterface::GetAccount().m_accessToken;
  if (token.empty()) token = PlayerPrefs::GetString("m_accessToken", "-1");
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
      {"access_token", token}};
  std::string address = page.address;
  char next = '?';
  for (const auto& [name, value] : query) {
    address += str(next, name, '=', encoded(value));
    next = '&';
  }
  PlatformInterface::OpenUrlByBrowser(address);
}

// In the editor testers are given what they buy.
void rechargeAsTester(const PayItem& product) {
  const ProductFamily* family = familyOf(product.item_code);
  const int64_t amount = family && family->countsDiamonds ? diamondsFor(product.discount_price)
                                                          : math::round(product.discount_price * 10);
  const std::string code = family ? product.item_code : "tt";
  eventHub::emit(paidAsTester, str("#recharge1 ", amount, ' ', ownPlatform, ' ', code, ' ', product.item));
}

// An item is held back for some seconds, so that a second tap doesn't pay again. It can't be held back until
// the payment ends, as nobody tells if the player gives it up.
void holdBack(Until& items, std::string_view name, double seconds) {
  items[std::string(name)] = timer::time() + seconds;
}
bool isHeldBack(const Until& items, std::string_view name) {
  const auto end = lookUp(items, name);
  // A time far ahead means that the clock was changed.
  return end && 0 < *end - timer::time() && *end - timer::time() <= untilNews;
}
// What is held back with an item: the item alone, or its whole family where one holds back the others.
std::string_view boughtWith(const PayItem& product) {
  const ProductFamily* family = familyOf(product.item_code);
  return family && family->oneHoldsOthers ? family->code : std::string_view(product.item);
}

bool isPack(const PayItem& product) { return product.item_code.empty(); }  // bought again and again

void beginPayment(const PayItem& product) {
  BegunPayment& begun = payments()[product.item];
  begun = {
      .itemOrFamily = std::string(boughtWith(product)),
      .open = begun.open + 1,
      .money = math::ceil(product.discount_price),
      .uncounted = begun.uncounted + 1,
      .monthBefore = AntiAddictionManager::limits().monthRecharge};
  if (isPack(product)) begun.diamonds = math::sum(product.amount, bonusOf(product.item).diamonds);
  holdBack(state->paying, begun.itemOrFamily, untilShown);
}
bool isPending(std::string_view itemOrFamily) {
  return std::ranges::any_of(payments(), [=](const auto& begun) {
    return begun.second.itemOrFamily == itemOrFamily && begun.second.open > 0;
  });
}

bool start(const PayItem& product) {
  if (host::Platform() == "WindowsEditor") rechargeAsTester(product);
  if (paysInBrowser()) {
    beginPayment(product);
    openChargePage(product.item);
    return true;
  }
  return !AntiAddictionManager::payUnlessBarred(math::ceil(product.discount_price), [product] {
    beginPayment(product);
    PlatformInterface::Pay(product.item, product.name_utf8, "cash", 1, product.discount_price);
  });
}

struct Offer {
  std::string item;
  Function<bool()> isOffered = {};
  Function<std::string()> about = {};
};
bool pay(const Offer& sold, bool hasAgreed = false) {
  constexpr int64_t withoutPayments = 10900;
  if (payingPlatform() == withoutPayments) {
    say("该版本不能充值");
    return false;
  }
  const PayItem* found = findProduct(sold.item);
  if (!found || (sold.isOffered && !sold.isOffered())) return false;
  const PayItem product = *found;
  if (isHeldBack(state->paying, boughtWith(product))) return false;
  if (isHeldBack(state->bought, boughtWith(product))) {
    say("Login_notOver");
    return false;
  }
  if (hasAgreed || isPack(product) || !isPending(boughtWith(product))) return start(product);
  // An earlier payment has no result yet. It may still succeed, or was given up, which nobody tells: so the
  // player decides.
  auto offer = [sold, itemOrFamily = std::string(boughtWith(product))] {
    const PayItem* now = findProduct(sold.item);
    return std::tuple(
        isPending(itemOrFamily), now ? now->discount_price : 0, sold.about ? sold.about() : std::string());
  };
  const bool isSame = valueAt(payments(), product.item).open > 0;
  CommonNotice::askToConfirm(
      phrase(isSame ? "Recharge_Pending" : "Recharge_PendingOther"),
      unlessChanged(offer, [sold] { pay(sold, true); }));
  return false;
}

}  // namespace

bool payFor(std::string_view item) { return pay({std::string(item)}); }
void payWhile(Function<bool()> isOffered, std::string_view item, Function<std::string()> about) {
  pay({std::string(item), std::move(isOffered), std::move(about)});
}

// The player reads what the card gives for the days that they have missed.
void buyLifeCard(int64_t id) {
  constexpr int64_t big = 2;
  auto card = LifeCardData.Get(id);
  if (!card) return;
  const int64_t missed = std::clamp<int64_t>(
      ServerValueManager::info().serverDaysOpen - 1, 0, std::max<int64_t>(card->DayMax, 0));
  const bool hasDaily = !card->DailyAward.empty() && card->DailyAward[0].size() > 4;
  const int64_t back = hasDaily ? math::product(missed, card->DailyAward[0][4]) : 0;
  const std::string question =
      back > 0 ? phrase(id == big ? "ZhongShenKa_makeSure04" : "ZhongShenKa_makeSure02", back)
               : phrase(id == big ? "ZhongShenKa_makeSure03" : "ZhongShenKa_makeSure01");
  CommonNotice::askToConfirm(question, [id] {
    auto isOffered = [id] {
      if (LifeCardManager::isOwned(id)) say("LifeCardPanel_Owned");
      return !LifeCardManager::isOwned(id) && LifeCardManager::gate.isOpenOrSays();
    };
    if (auto product = offeredProduct(id == big ? "FOREVER_CARD2" : "FOREVER_CARD1"))
      payWhile(isOffered, product->item);
  });
}

void allowNextPurchase(std::string_view family) { state->bought.erase(std::string(family)); }

// The store's window may have put the game to sleep. Then the map loads anew and closes RechargeSuccessPanel,
// so it has to open once more.
static void showPaid() {
  if (state->unread.empty()) return;
  PopupManager::openInTurn(
      PopupManager::aheadOfAll,
      [] {
        if (!state->unread.empty() && !RechargeSuccessPanel.isThere())
          RechargeSuccessPanel.Open(state->unread[0]);
      },
      [](PopupManager::DropReason) { showPaidSoon(); });
}
void showPaidSoon() {
  constexpr std::string_view tag = "RechargeSucess";
  timer::cancelDelay(tag);
  timer::delay(1, showPaid, tag);
}
void markSuccessRead() {
  if (!state->unread.empty()) state->unread.erase(state->unread.begin());
  showPaid();
}

void showRechargePanel(Callback<> back) {
  VipScreenManager::openVipPage(VipScreenManager::VipPage::Recharge, std::move(back));
}
void openVip(const WayBack& way) {
  way.leave();
  VipScreenManager::openVipPage(VipScreenManager::VipPage::VipWelfare, way.back);
}

namespace {

// ---- the server ----

void tellPaid(const PayItem& product, const BegunPayment& begun) {
  const ProductFamily* family = familyOf(product.item_code);
  if (family && family->paid) return family->paid();
  state->unread.push_back({begun.diamonds});
  showPaid();
}

// Adds a payment to the month's sum. The server may have told a sum that holds it already, if the bank agreed
// before a new login: then the sum has grown by as much.
void countForMonth(const BegunPayment& paid) {
  const auto& month = AntiAddictionManager::limits();
  const bool isNewMonth = month.monthRecharge < paid.monthBefore;
  const int64_t grown = month.monthRecharge - (isNewMonth ? 0 : paid.monthBefore);
  if (grown < paid.money) AntiAddictionManager::countPayment(paid.money);
  // From now on the sum holds this payment, so the others mustn't take it for theirs.
  for (auto& [item, other] : payments())
    other.monthBefore = std::min(math::sum(other.monthBefore, paid.money), month.monthRecharge);
}

void takeResult(const msg::GS2U_NewRechargeResult2& result) {
  constexpr int64_t silent[] = {145005, 145006};
  print(str("recharge result ", result.m_code, " of ", result.m_itemid));
  const PayItem* product = findProduct(result.m_itemid);
  BegunPayment begun;
  if (product) {
    state->paying.erase(std::string(boughtWith(*product)));
    if (const auto last = lookUp(payments(), product->item)) {
      begun = *last;
      last->open = result.m_code == 0 && !isPack(*product) ? 0 : std::max<int64_t>(begun.open - 1, 0);
      last->uncounted = std::max<int64_t>(begun.uncounted - 1, 0);
      last->diamonds = 0;  // the next one may have another bonus
    }
  }
  if (result.m_code == 0 && product && !isPack(*product))
    holdBack(state->bought, boughtWith(*product), untilNews);
  if (result.m_code == 0) {
    if (begun.uncounted > 0) countForMonth(begun);
    if (product) guarded([&] { tellPaid(*product, begun); });
    eventHub::emit("ShowGrowthFundBtn");
  } else if (!contains(silent, result.m_code) && ErrorMessageData.Get(result.m_code)) {
    refused(result.m_code);  // results without a text were shown by the platform
  }
  eventHub::emit(answered);
  PlatformInterface::PaymentEnded();
}

void GS2U_NewRechargeResult2(const msg::GS2U_NewRechargeResult2& result) {
  if (PlayerInfo::me().id) takeResult(result);
  else state->early.push_back(result);
}
const EventHandler login{PlayerInfo::known, [] {
                           for (const auto& result : std::exchange(state->early, {}))
                             guarded([&] { takeResult(result); });
                         }};

void GS2U_tdpy_ios_notice(const msg::GS2U_tdpy_ios_notice& news) {
  for (auto& [platform, on] : platforms->inBrowser) on = false;
  for (int64_t platform : news.m_id_list) platforms->inBrowser[platform] = true;
}

const RedrawEvent prices{listed, RedrawEvent::nextFrame};
const Handlers handlers{GS2U_NewRechargeResult2, GS2U_tdpy_ios_notice};

}  // namespace

namespace byName {
static void updatePayList(const Value& items) { takeProducts(items.as<std::vector<PayItem>>()); }
// Returns the item that payFor() takes for a product with this code, and its price; nothing if it isn't sold.
static Value GetPayItemByItemName(std::string_view code) {
  const auto sold = offeredProduct(code);
  return sold ? Value::Values{sold->item, sold->discount_price} : Value();
}
}  // namespace byName
}  // namespace RechargeManager

namespace RechargerManager = RechargeManager;  // its name outside the layer
MODULE(
    "manager/RechargeManager", RechargerManager, byName::updatePayList,
    knownAs("requestPayList", requestProducts), knownAs("CheckHide", isDaySaleHidden),
    knownAs("IsAwardGetted", isCarnivalRewardTaken), knownAs("SetAwardGetted", setCarnivalRewardTaken),
    knownAs("Pay", payFor), knownAs("openDayDirectPanel", openDaySale),
    knownAs("ShowSOYMainRedPoint", carnivalIsRed),
    knownAs("ReturnId_HasSOYRewardCanGet", waitingCarnivalReward),
    knownAs("ShowSOYRedPointById", isCarnivalRewardRed), showRechargePanel,
    knownAs("GetPlatformID", payingPlatform), byName::GetPayItemByItemName)

}  // namespace layer
