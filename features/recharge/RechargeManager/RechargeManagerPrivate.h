#pragma once
#include "features/recharge/RechargeManager/RechargeManager.h"

// What the catalogue tells those who sell from it.
namespace layer::RechargeManager {

inline constexpr int64_t ownPlatform = 10744;  // ours, where the publisher's isn't there

struct OwnProduct {
  double price = 0;
  int64_t diamonds = 0;
};
// A kind of offer. Where the publisher's platform isn't there, the products are our own: those from `item` on, at
// these prices.
struct ProductFamily {
  std::string_view code;
  int64_t most = 0;          // "BPCODE1" to "BPCODE4"; 0: the code has no number
  bool anyCode = false;      // that contains it
  void (*paid)() = nullptr;  // in place of the card that tells of success
  int64_t item = 0;
  std::initializer_list<OwnProduct> own = {};
  bool countsDiamonds = false;  // what testers recharge instead
  bool oneHoldsOthers = false;  // after a purchase none is sold until it is known what the player has
};
const ProductFamily* familyOf(std::string_view code);  // none of a pack of diamonds

const PayItem* findProduct(std::string_view item);     // until other products are listed
void takeProducts(const std::vector<PayItem>& items);  // as the platform tells them
void requestProducts();
void renewProducts();  // items or prices of our own have changed

void markSuccessRead();  // that it is paid: until then the card comes back on the next map
void showPaidSoon();

}  // namespace layer::RechargeManager
