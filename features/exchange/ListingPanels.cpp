/*
 * Four windows in which the player sells an item, asks for one, takes back a listing or fills
 * somebody else's request. Show() stores the subject and prepares the terms, the count or the
 * reference prices, and the controls read these stored values when they are drawn. A press sends a
 * message to the server, and the window closes when a reply without an error answers a request
 * about the subject on display. Where a window has both terms and reference prices, the terms are
 * set first, because they supply the currency.
 */
#include "core/textAndNumbers.h"
#include "features/exchange/DealTermsPage.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/QuickTapGuard.h"
#include "shared/activities/ServerSwitchManager.h"
#include "shared/equipment/EquipManager/EquipManager.h"
#include "shared/notices/say.h"
#include "shared/player/VipManager.h"
#include "shared/screens/ItemCells.h"

namespace layer {

using namespace MarketManager;
using ScriptCallHost::phrase;

namespace {

// How many of an item one offer or request can hold.
struct Counts {
  // These defaults also serve as the answer for an item without a usable range in the config:
  // exactly one.
  int64_t least = 1, most = 1;
};
Counts countsOf(int64_t itemId) {
  const auto& counts = ItemData.Get(itemId).orEmpty().Num;
  // The first row of Num holds least and most. With fewer than two numbers in it, the defaults of
  // Counts apply.
  if (counts.empty() || counts[0].size() < 2) return {};
  return {counts[0][0], counts[0][1]};
}
// If this quality and star have no price of their own, the first price of the piece counts.
Price equipmentPrice(int64_t itemId, int64_t place) {
  // Without any price row this gives the defaults of Price: usual 1, from 1 to 1000. Unlike
  // priceOf(), it doesn't turn a usual price of 0 into nothing.
  const auto& prices = EquipTradeData.Get(itemId).orEmpty().PriceType;
  return prices.empty() ? Price{} : Price::of(prices[place < 0 || place >= prices.size() ? 0 : place]);
}

// Each of these screens closes once the server has agreed to its request. But the player may have closed it
// meanwhile, and opened it for another item: then it stays. answersMine() tells.

// ---- the player offers something for sale ----

class SellPanel final : public PanelScript, public QuickTapGuard {
  static constexpr int64_t switchOfPasswords = 53;

  Controls controls() override {
    return {
        {"Btn_Quit", press(&SellPanel::Close)},
        {"Title", label("TradeBase_Desc54")},
        {"Icon", itemCells(
                     [this] { return List<ItemCellData>{{.m_itemId = sold_.itemId, .m_id = sold_.uid}}; },
                     [this] { return wayBack(); })},
        {"Name", says([this] { return nameOf(sold_.itemId, EquipManager::qualityOf(sold_.uid)); })},
        {"Tax", says([] { return taxText(4); })},
        {"Password", says([] {
           // The password is shown as one asterisk for each byte of it, so "1234" becomes "****".
           // An empty one selects the text without a password.
           const std::string own = ownPassword();
           return own.empty() ? phrase("TradeBase_Desc52")
                              : phrase("TradeBase_Desc51", std::string(own.size(), '*'));
         })},
        {"Btn_Sell", press([this] {
           // An empty password makes this an open sale; sell() derives the flag in the message
           // from it.
           if (hasFreeSeatOrSays()) sell("");
         })},
        {"Btn_Sell/Text", label("TradeBase_Desc49")},
        {"Btn_Password", press(&SellPanel::askPassword)},
        {"Btn_Password/Text", label("TradeBase_Desc50")},
    };
  }
  void awake() override { on(&SellPanel::GS2U_ConsignmentBankSellRet); }
  void GS2U_ConsignmentBankSellRet(const msg::GS2U_ConsignmentBankSellRet& reply) {
    // An error leaves the window open with the terms as chosen, so the player can change them and
    // try again.
    if (!reply.m_errorCode && answersMine(&msg::U2GS_ConsignmentBankSell::m_id, sold_.uid)) Close();
  }

  // The checks run from the free seat over the server's switch to the player's own right to use
  // passwords, and the first that fails ends the attempt. The password panel then hands its result
  // to sell(), wrapped in whileHere() because this window may be gone by that time.
  void askPassword() {
    if (!hasFreeSeatOrSays()) return;
    if (!ServerSwitchManager::activityIsOpen(switchOfPasswords)) return say("TradeBase_Desc44");
    if (!mayUsePasswordsOrSays()) return;
    MarketPasswordPanel.Open({PasswordAsked::seller, whileHere(&SellPanel::sell)});
  }
  // Both ways of selling end here. Count, currency and price are read from the terms at this
  // moment, not when the password panel was opened.
  void sell(const std::string& password) {
    send(msg::U2GS_ConsignmentBankSell{
        .m_id = sold_.uid,
        .m_bag_type = sold_.bag,
        .m_num = terms_.count(),
        .m_currency_type = terms_.currency(),
        .m_price = terms_.price(),
        .m_isPassword = !password.empty(),
        .m_passWord = password});
    redraw();  // the password may be remembered now
  }

  StackToSell sold_;
  DealTermsPage terms_{*this, {.total = "TradeBase_Desc23", .newToday = "FirstOpenSoldInPanel"}};
  ReferencePricesPage references_{*this};

 public:
  void Show(const StackToSell& sold) {
    sold_ = sold;
    const Counts counts = countsOf(sold.itemId);
    // Quality and star belong to the single piece, so they are looked up by its uid. For other
    // items, or if the piece isn't found, both are 0.
    const auto piece = isEquipment(sold.itemId) ? EquipManager::pieceOf(sold.uid) : nullptr;
    const auto [quality, star] =
        piece ? std::pair(piece->m_character, piece->m_star) : std::pair<int64_t, int64_t>();
    // May be -1 if the table has no such pair; equipmentPrice() then takes the first price.
    const int64_t place = placeInTrade(EquipTradeData.Get(sold.itemId).orEmpty(), quality, star);
    // The player can't offer more than the stack holds: with a limit of 99 and a stack of 30, the
    // most is 30. A missing price falls back to the defaults of Price.
    terms_.setTerms(
        counts.least, std::min(counts.most, sold.count),
        piece ? equipmentPrice(sold.itemId, place) : priceOf(sold.itemId).value_or(Price{}));
    // Must follow setTerms(), which stores the currency that terms_.currency() returns.
    references_.askForPrices(sold.itemId, quality, star, terms_.currency());
  }
};

// ---- the player asks others for an item ----

class RequestPanel final : public PanelScript, public QuickTapGuard {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&RequestPanel::Close)},
        {"Title", label("TradeBase_Desc29")},
        {"Icon",
         itemCells(
             [this] { return List<ItemCellData>{cellOf(wanted_.itemId, 0, wanted_.quality, wanted_.star)}; },
             [this] { return wayBack(); })},
        {"Name", says([this] { return nameOf(wanted_.itemId, wanted_.quality); })},
        {"Description", label("TradeBase_Desc35")},
        {"Btn_Request", press(&RequestPanel::request)},
        {"Btn_Request/Text", label("TradeBase_Desc10")},
        {"Btn_Reset", press([this] { terms_.reset(); })},
        {"Btn_Reset/Text", label("TradeBase_Desc26")},
    };
  }
  void awake() override { on(&RequestPanel::GS2U_RequestInSellRet); }
  void GS2U_RequestInSellRet(const msg::GS2U_RequestInSellRet& reply) {
    // The message for a request carries no id of a single piece, so the reply is matched by the
    // item id.
    if (!reply.m_errorCode && answersMine(&msg::U2GS_RequestInSell::m_itemid, wanted_.itemId)) Close();
  }

  void request() {
    msg::U2GS_RequestInSell request{
        .m_itemid = wanted_.itemId,
        .m_num = terms_.count(),
        .m_currency_type = terms_.currency(),
        .m_price = terms_.price()};
    // A place of 0 or more means that the item was found in the trade table of equipment. For
    // other items, star and quality keep the defaults of the message.
    if (wanted_.place >= 0) {
      request.m_star = wanted_.star;
      request.m_equipCharacter = wanted_.quality;
    }
    send(request);
  }

  RequestedItem wanted_;
  // Unlike the selling window, this one gives a text for a price that is too low. Each window has
  // its own mark for today, so the hint at the price is hidden separately in the two.
  DealTermsPage terms_{
      *this,
      {.total = "TradeBase_Desc24",
       .tooLittle = "输入价格低于下限了！",
       .newToday = "FirstOpenRequestInPanel"}};
  ReferencePricesPage references_{*this};

 public:
  void Show(const RequestedItem& wanted) {
    wanted_ = wanted;
    const Counts counts = countsOf(wanted.itemId);
    // Nothing is taken from the bag here, so the upper limit is the one from the config, without
    // regard to what the player owns.
    terms_.setTerms(
        counts.least, counts.most,
        wanted.place >= 0 ? equipmentPrice(wanted.itemId, wanted.place)
                          : priceOf(wanted.itemId).value_or(Price{}));
    references_.askForPrices(wanted.itemId, wanted.quality, wanted.star, terms_.currency());
  }
};

// ---- one of the player's own listings, which they can take back ----

class OwnListingPanel final : public PanelScript, public QuickTapGuard {
  Controls controls() override {
    // Serves the price of one and of the whole listing: at 30 for one and a count of 4, it shows
    // 30 and 120.
    auto price = [this](int64_t count) {
      return priceText(math::product(goods_.m_price, count), goods_.m_currency_type);
    };
    return {
        {"Btn_Quit", press(&OwnListingPanel::Close)},
        {"Title", label("Bank_Desc24")},
        {"Icon", Trait{.draw = [this](Node icon) { showGoods(icon, goods_, wayBack()); }}},
        {"Name", says([this] { return nameOf(goods_.m_id, goods_.m_equipCharacter); })},
        {"Count", says([this] { return goods_.m_num; })},
        {"Price", saysInLine([=] { return price(1); })},
        {"Total", saysInLine([=, this] { return price(goods_.m_num); })},
        {"Btn_TakeBack", press([this] { takeBack(goods_); })},
        {"Btn_TakeBack/Text", label("SoldOutPanel_TakeBack")},
    };
  }
  void awake() override { on(&OwnListingPanel::GS2U_ConsignmentBankOffShelfRet); }
  void GS2U_ConsignmentBankOffShelfRet(const msg::GS2U_ConsignmentBankOffShelfRet& reply) {
    // A listing is identified by its m_index, the same field that the request to take it back
    // carries.
    if (!reply.m_errorCode && answersMine(&msg::U2GS_ConsignmentBankOffShelf::m_index, goods_.m_index))
      Close();
  }

  msg::MarketGoods goods_;
  ReferencePricesPage references_{*this};

 public:
  void Show(const msg::MarketGoods& goods) {
    goods_ = goods;
    // The currency comes from the listing itself, as this window has no terms to ask.
    references_.askForPrices(goods.m_id, goods.m_equipCharacter, goods.m_star, goods.m_currency_type);
  }
};

// ---- the player sells an item for which somebody else has asked ----

class DeliverPanel final : public PanelScript, public QuickTapGuard {
  Controls controls() override {
    // Three items at 50 make 150. With a tax of 500, the gain is 9500/10000 of that, 142.5, which
    // is rounded down to 142. The total uses the same path with the full 10000.
    auto price = [this](int64_t part) {  // in 1/10000
      const int64_t total = math::product(count_.value(), request_.m_price);
      return priceText(math::floor(math::share(total, part)), request_.m_currency_type);
    };
    return {
        {"Title", label("TradeBase_Desc16")},
        {"Tax", says([] { return taxText(1); })},
        {"Icon", itemCells(
                     [this] {
                       ItemCellData item = cellOf(request_);
                       // The number in the cell is cleared because the player picks the count
                       // below it.
                       item.m_itemNum = 0;
                       return List<ItemCellData>{item};
                     },
                     [this] { return wayBack(); })},
        {"Name", says([this] { return nameOf(request_.m_itemid, request_.m_equipCharacter); })},
        {"Count/Label", label("TradeBase_Desc21")},
        {"Total/Label", label("TradeBase_Desc23")},
        {"Total/Text", saysInLine([=] { return price(10000); })},
        {"Gain/Label", label("TradeBase_Desc25")},
        {"Gain/Text", saysInLine([=] { return price(10000 - tax()); })},
        {"Btn_Sure",
         press([this] { send(msg::U2GS_SellRequest{.m_id = request_.m_id, .m_num = count_.value()}); })},
        {"Btn_Sure/Text", label("SURE")},
        {"Btn_Cancel", press(&DeliverPanel::Close)},
        {"Btn_Cancel/Text", label("CANCEL")},
    };
  }
  void awake() override { on(&DeliverPanel::GS2U_SellRequestRet); }
  void GS2U_SellRequestRet(const msg::GS2U_SellRequestRet& reply) {
    if (!reply.m_errorCode && answersMine(&msg::U2GS_SellRequest::m_id, request_.m_id)) Close();
  }

  msg::MarketEntry request_;
  // Total and gain are computed from the picker when drawn, so a new count needs a redraw.
  AmountPicker count_{*this, "Count", [this](int64_t, int64_t) { redraw(); }};

 public:
  void Show(const msg::MarketEntry& request) {
    request_ = request;
    // Starts at the full amount requested, and the player can go down to 1. The max() keeps the
    // range valid if the request holds 0.
    count_.init(request.m_num, 1, std::max<int64_t>(request.m_num, 1));
  }
};

}  // namespace

// The classes above are local to their namespace; other code opens the windows by these names, for
// example MarketDeliverPanel from a row of the market list.
SCREEN(MarketSellPanel, SellPanel)
SCREEN(MarketRequestPanel, RequestPanel)
SCREEN(MarketOwnListingPanel, OwnListingPanel)
SCREEN(MarketDeliverPanel, DeliverPanel)

}  // namespace layer
