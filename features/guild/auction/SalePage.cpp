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

void SalePage::pay(int64_t currency, int64_t price, Callback<int64_t> paid) {
  layer::pay({currency, price}, "GuildAuctionMainPanel_Short", std::move(paid));
}
std::string SalePage::priceText(int64_t amount, int64_t currency) {
  return str(amount, " ", PlayerInfo::currencyName(currency));
}
std::string SalePage::nameOf(int64_t itemId) { return ItemData.Get(itemId).orEmpty().Name; }

static int64_t priceOf(const auto& what, int64_t count) { return math::product(what.price, count); }

void SalePage::drawBuy(Node button, const Purchase& what) {
  button.setText(
      what.id == typedFor_
          ? phrase("GuildAuctionMainPanel_Count", typed_, priceText(priceOf(what, typed_), what.currency))
          : phrase("GuildAuctionMainPanel_Buy", priceText(what.price, what.currency)));
  button.onPress(whileHere([this, button, what] {
    if (what.left <= 1) return confirmPurchase(what, 1);
    CommonNotice::openNumberPad(
        button, whileHere([this, id = what.id](int64_t count) { setTypedCount(id, count); }),
        whileHere([this, what](int64_t count) {
          setTypedCount(0, 0);
          if (count > 0) confirmPurchase(what, count);
        }),
        0, what.left);
  }));
}
void SalePage::confirmPurchase(const Purchase& what, int64_t count) {
  const int64_t price = priceOf(what, count);
  CommonNotice::askToConfirm(
      phrase(
          "GuildAuctionMainPanel_Ask", math::product(count, what.size), nameOf(what.itemId),
          priceText(price, what.currency)),
      [count, price, currency = what.currency, send = what.send] {
        pay(currency, price, [count, send](int64_t extra) { send(count, extra); });
      });
}
void SalePage::setTypedCount(int64_t id, int64_t count) {
  typedFor_ = id;
  typed_ = count;
  redraw();
}

void SalePage::drawGoods(Node row, const msg::AuctionGoods& goods, const Sale& sale) {
  const int64_t left = goods.m_limit == GuildAuctionManager::inPieces
                           ? math::difference(goods.m_item_amount, goods.m_limit_amount)
                           : 1;
  const int64_t money = goods.m_currency_key;
  const bool sold = GuildAuctionManager::isGone(goods),
             isSingle = goods.m_limit == GuildAuctionManager::whole, open = sale.isOpen && !sold;
  const int64_t size = isSingle ? goods.m_item_amount : 1;
  showItemCells(row.child("Icon"), {{.m_itemId = goods.m_item_id, .m_itemNum = size}});
  row.child("Name").setText(nameOf(goods.m_item_id));
  row.child("State").setText(
      sold        ? phrase("GuildAuctionMainPanel_Sold")
      : !isSingle ? phrase("GuildAuctionMainPanel_Left", left)
      : goods.m_bid_player_name.empty()
          ? phrase("GuildAuctionMainPanel_NoBid")
          : Markup::safe(
                str(WorldServerManager::serverTag(goods.m_bid_server_name), goods.m_bid_player_name)));
  const int64_t price = std::min(math::sum(goods.m_bid_num, goods.m_bid_add), goods.m_currency_buy);
  const Node bid = row.child("Btn_Bid"), buyNow = row.child("Btn_Buy");
  bid.setActive(open && isSingle && goods.m_bid_player_id != PlayerInfo::me().id);
  bid.setText(phrase("GuildAuctionMainPanel_Bid", priceText(price, money)));
  onPressOnceRead(bid, str(goods.m_goods_id, ' ', price), [money, price, bid = sale.bid] {
    pay(money, price, [price, bid](int64_t extra) { bid(price, extra); });
  });
  buyNow.setActive(open);
  drawBuy(buyNow, {goods.m_goods_id, goods.m_item_id, size, left, money, goods.m_currency_buy, sale.buy});
}

}  // namespace layer
