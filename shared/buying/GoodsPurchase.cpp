/*
 * Lets the player choose how many of a good to buy and takes the purchase from the money check to
 * the caller's `buy`. The two offerOf functions turn a market stack or a shop's good into an
 * Offer; Show keeps it, and the controls read it together with count_. A press on Btn_Buy runs
 * buyChosen, which checks the money and has diamonds confirmed, then buyNow, which buys or hands
 * over to `soldOut`. A new offer can replace the old one in the same window, so late answers are
 * compared with offers_ and the total before they count.
 */
#include "shared/buying/GoodsPurchase.h"

#include "core/QuestionMoment.h"
#include "core/textAndNumbers.h"
#include "host/Items.h"
#include "host/Screens.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/QuickTapGuard.h"
#include "screens/restingButtons.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/buying/PurchaseOffers.h"
#include "shared/buying/ShopManager.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/cells/Markup.h"
#include "shared/growth/Growth/Cost.h"
#include "shared/items/ItemWayManager.h"
#include "shared/notices/say.h"
#include "shared/notices/unlessChanged.h"
#include "shared/player/Currencies.h"
#include "shared/screens/ItemCells.h"
#include "shared/screens/SharedScreens.h"

namespace layer {

using ScriptCallHost::GetNumberString;
using ScriptCallHost::phrase;

namespace {

// How many the player has, also of items that lie in a feature's own bag, such as ornaments.
int64_t heldOf(int64_t itemId) {
  // Types up to RingOn are passed on as 0; those above it name a bag of their own.
  const int64_t bag = ScriptCallHost::GetItemBagType(itemId);
  return ItemBags::countOf(itemId, bag > BagType::RingOn ? bag : 0);
}

class Panel final : public PanelScript, public QuickTapGuard {
  Controls controls() override {
    auto moneyIcon = itemIcon([this] { return CurrencyType::asItem(offer_.priceId); });
    auto chooses = pressableWhile([this] { return offer_.most > 1; });
    return {
        {"Title", says([this] { return offer_.title; })},
        {"Btn_Quit", quits(&Panel::leaveScreen)},
        {"Icon", itemCells([this] { return List<ItemCellData>{offer_.item}; })},
        {"Name", says([this] {
           return offer_.name.empty() ? ItemDisplay::itemName(offer_.item.m_itemId, offer_.item.quality)
                                      : offer_.name;
         })},
        {"Desc", says([this] { return offer_.description; })},
        {"Have",
         says([this] { return phrase("DanMu_text7", GetNumberString(heldOf(offer_.item.m_itemId))); })},
        {"Num", press(&Panel::typeCount), onlyCounts(), chooses},
        {"Num/Text", says([this] { return count_; })},
        {"Btn_Reduce", press([this] { setCount(count_ - 1); }), onlyCounts(), chooses},
        {"Btn_Add", press([this] { setCount(count_ + 1); }), onlyCounts(), chooses},
        {"Btn_Max", press([this] { setCount(offer_.most); }), onlyCounts(), chooses},
        {"Price", showsWhile([this] { return hasPrice(); })},
        {"Price/Icon", moneyIcon},
        {"Price/Text", says(&Panel::priceText)},
        {"Money", showsWhile([this] { return hasPrice(); })},
        {"Money/Icon", moneyIcon},
        {"Money/Text", says([this] { return GetNumberString(money()); })},
        {"Btn_Buy", press(&Panel::buyChosen)},
        {"Btn_Buy/Text", says([this] {
           if (!offer_.buyText.empty()) return offer_.buyText;
           return phrase(hasPrice() ? "MonthCard_Buy" : "PromotionExchangePanel_Exchange");
         })},
    };
  }

  // A set `cost` counts as a price even if it returns 0, so such an offer still goes through
  // payOrElse.
  bool hasPrice() const { return offer_.cost || offer_.price; }
  int64_t money() const { return PlayerInfo::amountOf(offer_.priceId); }
  // `cost` gets the whole count and returns the total, while `price` is for one: 30 with a count
  // of 4 makes 120.
  int64_t total() const { return offer_.cost ? offer_.cost(count_) : math::product(offer_.price, count_); }
  std::string priceText() const {
    int64_t price = total();
    return (price <= money() ? Markup::inDarkGreen : Markup::inDarkRed)(
        offer_.exactCost ? str(price) : GetNumberString(price));
  }

  // The lower bound wins. With `most` at 5, 9 becomes 5 and 0 becomes 1; with `most` at 0 the
  // result is still 1, so a sold-out good shows the price of one.
  int64_t within(int64_t count) const { return std::max<int64_t>(1, std::min(count, offer_.most)); }
  void setCount(int64_t count) {
    count = within(count);
    // Checked after `most`, so the smaller of the two holds: with `most` at 50 and a limit of 20,
    // a typed 30 brings the message and becomes 20.
    if (offer_.itemLimit > 0 && count > offer_.itemLimit) {
      say("SHOP_ItemBuyMax");
      count = offer_.itemLimit;
    }
    count_ = count;
    redraw();
  }
  void typeCount() {
    // The number comes back through setCount, so itemLimit holds here too, although the pad is
    // told just the highest number.
    auto typed = whileHere([this](int64_t count) { setCount(count); });
    CommonNotice::openNumberPad(child("Num"), typed, {}, offer_.typesFrom, within(offer_.most));
  }

  void leaveScreen() {
    // Copied, because the callback may show a new offer in this window, which overwrites offer_
    // while it runs.
    auto closed = offer_.closed;
    Close();
    closed();
  }

  void buyChosen() {
    std::optional<message::Agreeing> agreeing;
    // The first press empties asked_, so later presses on the same offer don't reuse its moment.
    // `agreeing` lives until this function returns and so covers the calls made from here.
    if (const auto asked = std::exchange(asked_, {})) agreeing.emplace(*asked);
    if (!hasPrice()) return buyNow(count_);
    // What the player answers to is this offer at this total. If either has changed by the time of
    // the answer, goOn buys nothing.
    auto offered = [this] { return std::pair(offers_, total()); };
    auto goOn = whileHere(unlessChanged(offered, [this, count = count_] { buyNow(count); }));
    // In diamonds the whole price is confirmed, in any other currency just the part that diamonds
    // make up: a price of 80 diamonds asks about 80, one with 15 made up asks about 15, and with 0
    // it goes on at once.
    auto paid = [=, this, price = total()](int64_t madeUp) {
      const int64_t diamonds = offer_.priceId == CurrencyType::diamonds ? price : madeUp;
      if (diamonds) CommonNotice::confirmDiamonds(diamonds, goOn, way().leave, way().back);
      else goOn();
    };
    auto lacks = [=, this] {
      if (offer_.ignoreMoneyEnough) goOn();
      else openMoneyWays();
    };
    payOrElse({{offer_.priceId, total()}}, whileHere(paid), whileHere(lacks));
  }
  void buyNow(int64_t count) {
    // count_ is at least 1 even here, so `most` and not the count tells that the good is sold out.
    if (offer_.most <= 0 && offer_.soldOut) return offer_.soldOut(way().leave);
    auto close = whileHere(&Panel::Close);
    // `buy` is copied because it may show another offer, which replaces offer_ during the call.
    // After a purchase the window closes through Close and not leaveScreen, so `closed` isn't
    // called.
    if (auto buy = offer_.buy; buy(count)) close();
  }
  void openMoneyWays() {
    if (offer_.saysShort) say("Task_optimization2");
    ItemWayManager::show(offer_.priceId, way());
  }
  // Leaves this window and the caller's screen. On the way back, the caller's screen opens first,
  // then this window in front of it.
  WayBack way() {
    const WayBack own = wayBack();
    // The caller's callbacks are copied, so this way still leads to the right screen after another
    // offer has replaced offer_.
    return keeping(
        {[leave = own.leave, others = offer_.leave] {
           leave();
           others();
         },
         [back = own.back, others = offer_.back] {
           others();
           back();
         }});
  }

  GoodsPurchase::Offer offer_;
  int64_t count_ = 1, offers_ = 0;  // offers_ counts those shown: an answer to an earlier one does nothing
  // When the offer was shown. The first press agrees only to what the player could know by then.
  std::optional<message::QuestionMoment> asked_;

 public:
  void Show(const GoodsPurchase::Offer& offer) {
    // The new offer is in place before the old one's `closed` runs.
    std::exchange(offer_, offer).closed();  // the player wants another good than that of the last offer
    asked_ = message::QuestionMoment();
    ++offers_;
    offer_.priceId = CurrencyType::ofItem(offer.priceId);
    offer_.most = std::min(offer.most, CommonNotice::NumberAsked().max);
    // The first number is cut to `most` and itemLimit without the message that setCount would
    // show, since the player hasn't chosen it.
    count_ = within(offer.first);
    if (offer.itemLimit > 0) count_ = std::min(count_, offer.itemLimit);
  }
};

}  // namespace

static const PanelClass panels[] = {
    PanelClass::of<Panel>(GoodsPurchase::GoodsPurchasePanel),
    PanelClass::of<Panel>(GoodsPurchase::PromotionBuyPanel),
    PanelClass::of<Panel>(GoodsPurchase::PromotionExchangePanel),
    PanelClass::of<Panel>(GoodsPurchase::DonationSelectPanel)};

namespace GoodsPurchase {

Offer offerOf(const ItemCellData& sale, int64_t price, int64_t currencyType, Buys buy) {
  Offer offer{
      .item = sale,
      .title = ScriptCallHost::phrase("购买物品"),
      .most = sale.m_itemNum,
      .first = sale.m_itemNum,
      .typesFrom = sale.m_itemNum,
      .priceId = currencyType,
      .price = price,
      .buy = buy,
      .saysShort = false};
  // The size of the stack is now in `most`, `first` and `typesFrom`; the cell is given no number.
  offer.item.m_itemNum = 0;
  if (sale.quality)  // only equipment has one
    offer.name = Markup::inColourOf(*sale.quality, ScriptCallHost::GetItemName(sale.m_itemId), false, true);
  return offer;
}

namespace {

// Diamonds count towards a price in bound diamonds: 20 bound and 50 others at a price of 30 give
// 70 / 30 = 2. The result is at least 1, also for a player who can't pay or a price of 0.
int64_t affordable(const ShopManager::GoodsPrice& cost) {
  int64_t money = PlayerInfo::amountOf(cost.id);
  if (cost.id == CurrencyType::boundDiamonds) money = math::sum(money, PlayerInfo::purse().diamonds);
  return cost.price > 0 ? std::max<int64_t>(1, money / cost.price) : 1;
}

std::string titleOf(int64_t shopId) {
  auto row = ShopManager::rowOf(shopId);
  return row ? phrase(row->NameTop) : "";
}
std::string descriptionOf(int64_t itemId) {
  const auto& shoes = ScriptCallHost::GetGlobalSetupTextParam2("Flying_Shoes");
  return !shoes.empty() && shoes[0][0] == itemId ? phrase("AutoExport1881") : "";
}

}  // namespace

// The window outlives this call, so the callbacks below hold copies of `goods` and not the
// reference.
Offer offerOf(const msg::ShopGoodsRecord& goods, Buys buy, const ShopBuyOptions& options) {
  auto sale = ShopManager::saleOf(goods);
  auto cost = ShopManager::costOf(goods);
  Offer offer{
      .item = {.m_itemId = sale.itemId, .m_itemNum = sale.count, .m_bind = goods.m_item.m_bind_show},
      .title = titleOf(options.shopId),
      .description = descriptionOf(sale.itemId),
      .buyText = options.buyText,
      .first = options.first,
      .itemLimit = ScriptCallHost::GetItemMaxBuyLimit(sale.itemId),
      .priceId = cost.id,
      .cost = [goods](int64_t count) { return ShopManager::totalCost(goods, count); },
      .exactCost = true,
      .buy = std::move(buy),
      .closed = options.closed,
      .leave = options.leave,
      .back = options.back};
  if (sale.isEquip) {
    const auto& piece = goods.m_equip;
    offer.item = {
        .m_itemId = piece.m_cfg_id, .m_bind = piece.m_bind, .quality = piece.m_chara, .m_star = piece.m_star};
  }
  // For a limited good options.most is ignored. What is left may be 0, which makes buyNow call
  // `soldOut` if it is set below.
  if (goods.m_limitType != ShopManager::noLimit) offer.most = ShopManager::leftToBuy(goods);
  else offer.most = options.most ? *options.most : affordable(cost);
  if (goods.m_limitType == ShopManager::perVipLevel)
    offer.soldOut = [goods, back = options.back](Callback<> leave) {
      CommonNotice::openVipPower(goods.m_limitParam, goods.m_buyNum, {leave, back});
    };
  return offer;
}

}  // namespace GoodsPurchase
}  // namespace layer
