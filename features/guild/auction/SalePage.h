#pragma once
#include "schema/GuildAuctionManager.h"
#include "screens/Page.h"

namespace layer {

// The part of a screen in which the player bids for goods, or buys them at once.
class SalePage : public Page {
 public:
  using Page::Page;

 protected:
  struct Purchase {
    int64_t id = 0, itemId = 0, size = 1;       // how many items each piece holds
    int64_t left = 1, currency = 0, price = 0;  // how many pieces are left, and what one costs
    Callback<int64_t, int64_t> send = {};       // takes how many pieces, and how many diamonds stand in
  };
  // Makes the button ask how many pieces the player wants, and whether they agree to the price. As long as
  // they type the number, the button shows what that many cost.
  void drawBuy(Node button, const Purchase& purchase);

  struct Sale {
    bool isOpen = false;                       // the player may bid and buy now
    Callback<int64_t, int64_t> bid, buy = {};  // take the price or the count, and how many diamonds stand in
  };
  void drawGoods(Node row, const msg::AuctionGoods& goods, const Sale& sale);

  // Runs `paid` if the player can pay. It takes how many diamonds stand in for bound ones that they lack.
  static void pay(int64_t currency, int64_t price, Callback<int64_t> paid);
  static std::string priceText(int64_t amount, int64_t currency);
  static std::string nameOf(int64_t itemId);

 private:
  static void confirmPurchase(const Purchase& purchase, int64_t count);
  void setTypedCount(int64_t id, int64_t count);

  int64_t typedFor_ = 0, typed_ = 0;
};

}  // namespace layer
