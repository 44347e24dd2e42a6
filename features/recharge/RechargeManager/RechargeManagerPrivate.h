#pragma once
#include "features/recharge/RechargeManager/RechargeManager.h"

// The catalogue of products, for the other sources of RechargeManager.
namespace layer::RechargeManager {

inline constexpr int64_t ownPlatform = 10744;  // stands in where the publisher's platform is missing

struct OwnProduct {
  double price = 0;
  int64_t diamonds = 0;
};
// Products whose codes are alike. Where the publisher's platform is missing, we list products of our own:
// their items are numbered from `item` on, and `own` has their prices.
struct ProductFamily {
  std::string_view code;
  int64_t most = 0;          // 4: the codes end with 1 to 4; 0: there is only `code` itself
  bool anyCode = false;      // all codes that contain `code` belong to it
  void (*paid)() = nullptr;  // runs after a payment, instead of showing RechargeSuccessPanel
  int64_t item = 0;
  std::initializer_list<OwnProduct> own = {};
  bool countsDiamonds = false;  // the command for testers tells its price in diamonds
  bool oneHoldsOthers = false;  // after a purchase all wait for allowNextPurchase(), 10 seconds at most
};
const ProductFamily* familyOf(std::string_view code);  // nullptr for packs of diamonds

const PayItem* findProduct(std::string_view item);     // the pointer holds until the products are listed anew
void takeProducts(const std::vector<PayItem>& items);  // what the platform sells
void requestProducts();
void renewProducts();  // items or prices of our own have changed

// The player has read that the payment has succeeded. Until then that screen opens again on the next map.
void markSuccessRead();
void showPaidSoon();

}  // namespace layer::RechargeManager
