#pragma once
#include <cstdint>
#include <functional>
#include <map>

#include "core/notBuilt.h"
#include "host/Callback.h"

namespace ShopManager {

struct Price {
  int64_t allCost = 0;
  int64_t cType = 0;  // a currency type, or the item that is asked for
};
using Counts = std::map<int64_t, int64_t>;  // by item
using Prices = std::map<int64_t, Price>;

// Asks the server for what these items cost in the shops that sell them quickly.
inline void GetShopGoodsMsgByNoShopId(const Counts&, std::function<void(const Prices&)>) { notBuilt(); }
inline void OpenQuickBuyMoreNShopId(const Counts&, Callback<> /*bought*/, Callback<> /*leave*/,
                                    Callback<> /*back*/) {
  notBuilt();
}
// The same for one item, in a window that asks how many.
inline void OpenQuickBuyNShopId(int64_t /*itemId*/, Callback<int64_t> /*bought*/, Callback<> /*failed*/,
                                Callback<> /*leave*/, Callback<> /*back*/) {
  notBuilt();
}
inline void NeedShowVipGiftRed() { notBuilt(); }

}  // namespace ShopManager
