#pragma once
#include "schema/GuildAuctionManager.h"
#include "screens/Page.h"

namespace layer {

// Goods for which the player bids, or which they buy at once: a part of any screen that auctions something.
class SalePage : public Page {
 public:
  using Page::Page;

 protected:
  struct Purchase {
    int64_t id = 0, itemId = 0, size = 1;  // so many items at once
    int64_t left = 1, currency = 0, price = 0;
    Callback<int64_t, int64_t> send = {};  // the count, and diamonds on top
  };
  // Asks how many of what is sold in pieces, and whether the player means it. The button tells what they cost as
  // long as the number is typed, whatever news comes.
  void drawBuy(Node button, const Purchase& what);

  struct Sale {
    bool isOpen = false;                       // to the player
    Callback<int64_t, int64_t> bid, buy = {};  // the price or the count, and diamonds on top
  };
  void drawGoods(Node row, const msg::AuctionGoods& goods, const Sale& sale);

  // Once the player can pay; the diamonds on top make up for bound ones that are short.
  static void pay(int64_t currency, int64_t price, Callback<int64_t> paid);
  static std::string priceText(int64_t amount, int64_t currency);
  static std::string nameOf(int64_t itemId);

 private:
  static void confirmPurchase(const Purchase& what, int64_t count);
  void setTypedCount(int64_t id, int64_t count);

  int64_t typedFor_ = 0, typed_ = 0;
};

}  // namespace layer
