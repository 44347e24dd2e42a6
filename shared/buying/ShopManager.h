#pragma once
#include <cstdint>
#include <map>
#include <optional>
#include <string>

#include "core/notBuilt.h"
#include "host/Callback.h"
#include "schema/ShopManager.h"

namespace ShopManager {

struct Price {
  int64_t allCost = 0;
  int64_t cType = 0;  // a currency type, or the item that is asked for
  int64_t shopId = 0;
  msg::ShopGoodsRecord fd = {};
};
using Counts = std::map<int64_t, int64_t>;  // by item
using Prices = std::map<int64_t, Price>;

// Asks the server for what these items cost in the shops that sell them quickly; failed: none does.
inline void GetShopGoodsMsgByNoShopId(const Counts&, Callback<const Prices&>, Callback<> failed = {}) {
  if (!failed) notBuilt();
  failed();
}
// The same for each shop that sells them, by shop and item.
using Offers = std::map<std::pair<int64_t, int64_t>, Price>;
inline void GetShopGoodsAllMsgByNoShopId(const Counts&, Callback<const Offers&>, Callback<> failed = {}) {
  if (!failed) notBuilt();
  failed();
}
inline void OpenQuickBuyMoreNShopId(
    const Counts&, Callback<> /*bought*/, Callback<> /*leave*/, Callback<> /*back*/, int64_t /*shopId*/ = 0,
    Callback<> /*failed*/ = {}) {
  notBuilt();
}
// The same for one item, in a window that asks how many, from that count on.
inline void OpenQuickBuyNShopId(
    int64_t /*itemId*/, Callback<int64_t> /*bought*/, Callback<> /*failed*/, Callback<> /*leave*/,
    Callback<> /*back*/, int64_t /*count*/ = 1, int64_t /*chain*/ = 0) {
  notBuilt();
}
// Why a shop doesn't show, or nothing when it does.
inline std::optional<std::string> CheckShopIdShowReturnLockStr(int64_t /*shopId*/) { return notBuilt(); }
inline void NeedShowVipGiftRed() { notBuilt(); }

// What a good is, and what it costs: a currency by its type, or an item.
struct Sale {
  int64_t itemId = 0, count = 0;
  bool isEquip = false;
  bool operator==(const Sale&) const = default;
};
Sale GetSaleItemIdAndNum(const msg::ShopGoodsRecord& goods);
struct Cost {
  int64_t id = 0, price = 0, oldPrice = 0;
  bool operator==(const Cost&) const = default;
};
Cost GetBuyCostIdAndPriceAndOldPrice(const msg::ShopGoodsRecord& goods);
int64_t GetTotalCost(const msg::ShopGoodsRecord& goods, int64_t count = 1);  // with the discounts still due
int64_t leftToBuy(const msg::ShopGoodsRecord& goods);                        // of a good with a limit

inline constexpr int64_t guildShop = 25;
inline void OpenShopManager(
    int64_t /*shopId*/, Callback<> /*back*/ = {}, bool = false, bool /*pointsAtSought*/ = false) {
  notBuilt();
}
inline int64_t m_show_shopId() { return notBuilt(); }
inline Callback<> shopBuyFailCallBack() { return notBuilt(); }
inline void SetShopBuyData(const Sale&, const msg::ShopGoodsRecord&) {
  notBuilt();
}  // to show when it has come
inline void reopen() { notBuilt(); }  // the shop that showed last

}  // namespace ShopManager
