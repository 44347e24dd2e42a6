/*
 * Draws one row of auction goods and takes the player from a press on its buttons to a paid bid or
 * purchase. A purchase passes through the number pad if several pieces are left, then a question,
 * then the payment; a bid goes straight to the payment. Nothing is sent from here: the callbacks
 * in Sale and Purchase get the price or count, together with the diamonds that stand in. The
 * page's own state is the number being typed and the goods it is for, and each change of it
 * redraws the page.
 */
#include "features/guild/auction/SalePage.h"

#include "core/textAndNumbers.h"
#include "features/guild/auction/GuildAuctionManager.h"
#include "host/Items.h"
#include "host/Texts.h"
#include "schema/Host.h"
#include "screens/restingButtons.h"
#include "shared/activities/WorldServer.h"
#include "shared/cells/Safe.h"
#include "shared/growth/Growth/Cost.h"
#include "shared/player/Currencies.h"
#include "shared/player/Me.h"
#include "shared/screens/ItemCells.h"
#include "shared/screens/SharedScreens.h"

namespace layer {

using ScriptCallHost::phrase;

// `layer::` is needed, since the plain name would find this method itself.
void SalePage::pay(int64_t currency, int64_t price, Callback<int64_t> paid) {
  layer::pay({currency, price}, "GuildAuctionMainPanel_Short", std::move(paid));
}
std::string SalePage::priceText(int64_t amount, int64_t currency) {
  return str(amount, " ", PlayerInfo::currencyName(currency));
}
std::string SalePage::nameOf(int64_t itemId) { return ItemData.Get(itemId).orEmpty().Name; }

// Takes `auto` because Purchase is a protected type, which a function outside the class can't
// name.
static int64_t priceOf(const auto& purchase, int64_t count) { return math::product(purchase.price, count); }

// An id of 0 stands for no typing at all, so a purchase needs another id.
void SalePage::drawBuy(Node button, const Purchase& purchase) {
  button.setText(
      purchase.id == typedFor_
          ? phrase(
                "GuildAuctionMainPanel_Count", typed_,
                priceText(priceOf(purchase, typed_), purchase.currency))
          : phrase("GuildAuctionMainPanel_Buy", priceText(purchase.price, purchase.currency)));
  button.onPress(whileHere([this, button, purchase] {
    // With a single piece there is no number to choose.
    if (purchase.left <= 1) return confirmPurchase(purchase, 1);
    CommonNotice::openNumberPad(
        button, whileHere([this, id = purchase.id](int64_t count) { setTypedCount(id, count); }),
        whileHere([this, purchase](int64_t count) {
          // Ends the typing before the question opens, so the button shows the price of one piece
          // again. A count of 0 buys nothing.
          setTypedCount(0, 0);
          if (count > 0) confirmPurchase(purchase, count);
        }),
        0, purchase.left);
  }));
}
// The question names items, while `send` takes pieces: one piece that holds 50 items asks about 50
// but sends 1. Three pieces at 20 cost 60.
void SalePage::confirmPurchase(const Purchase& purchase, int64_t count) {
  const int64_t price = priceOf(purchase, count);
  CommonNotice::askToConfirm(
      phrase(
          "GuildAuctionMainPanel_Ask", math::product(count, purchase.size), nameOf(purchase.itemId),
          priceText(price, purchase.currency)),
      [count, price, currency = purchase.currency, send = purchase.send] {
        pay(currency, price, [count, send](int64_t extra) { send(count, extra); });
      });
}
void SalePage::setTypedCount(int64_t id, int64_t count) {
  typedFor_ = id;
  typed_ = count;
  redraw();
}

void SalePage::drawGoods(Node row, const msg::AuctionGoods& goods, const Sale& sale) {
  // With 10 pieces, of which 4 are bought, 6 are left. Whole goods count as one piece.
  const int64_t left = goods.m_limit == GuildAuctionManager::inPieces
                           ? math::difference(goods.m_item_amount, goods.m_limit_amount)
                           : 1;
  const int64_t money = goods.m_currency_key;
  const bool sold = GuildAuctionManager::isGone(goods),
             isSingle = goods.m_limit == GuildAuctionManager::whole, open = sale.isOpen && !sold;
  const int64_t size = isSingle ? goods.m_item_amount : 1;
  showItemCells(row.child("Icon"), {{.m_itemId = goods.m_item_id, .m_itemNum = size}});
  row.child("Name").setText(nameOf(goods.m_item_id));
  // The order matters: sold goods show neither a number nor a bidder, and only whole goods get as
  // far as the bidder's name.
  row.child("State").setText(
      sold        ? phrase("GuildAuctionMainPanel_Sold")
      : !isSingle ? phrase("GuildAuctionMainPanel_Left", left)
      : goods.m_bid_player_name.empty()
          ? phrase("GuildAuctionMainPanel_NoBid")
          : Markup::safe(
                str(WorldServerManager::serverTag(goods.m_bid_server_name), goods.m_bid_player_name)));
  // The next bid never costs more than buying at once: 90 plus a step of 20 gives 100 if that is
  // the buying price.
  const int64_t price = std::min(math::sum(goods.m_bid_num, goods.m_bid_add), goods.m_currency_buy);
  const Node bid = row.child("Btn_Bid"), buyNow = row.child("Btn_Buy");
  // Whoever leads already can't bid against themselves, and goods in pieces are only for buying.
  bid.setActive(open && isSingle && goods.m_bid_player_id != PlayerInfo::me().id);
  bid.setText(phrase("GuildAuctionMainPanel_Bid", priceText(price, money)));
  // The key holds the price next to the id, so a raised price gives a new key, such as "7 110"
  // after "7 100".
  onPressOnceRead(bid, str(goods.m_goods_id, ' ', price), [money, price, bid = sale.bid] {
    pay(money, price, [price, bid](int64_t extra) { bid(price, extra); });
  });
  buyNow.setActive(open);
  drawBuy(buyNow, {goods.m_goods_id, goods.m_item_id, size, left, money, goods.m_currency_buy, sale.buy});
}

}  // namespace layer
