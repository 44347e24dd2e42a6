#include "shared/buying/ShopManager.h"

#include "core/helper.h"
#include "features/player/PlayerInfo.h"
#include "features/player/VipManager.h"

namespace ShopManager {

Sale GetSaleItemIdAndNum(const msg::ShopGoodsRecord& goods) {
  if (goods.m_item.m_itemDataID) return {goods.m_item.m_itemDataID, goods.m_item.m_oldCount};
  if (goods.m_equip.m_cfg_id) return {goods.m_equip.m_cfg_id, goods.m_equip.m_count, true};
  return {CurrencyType::asItem(goods.m_currency.m_currencyType), goods.m_currency.m_oldPrice};
}

namespace {
bool costsItem(const msg::ShopGoodsRecord& goods) {
  return goods.m_currency1.m_currencyType == CurrencyType::goldBind && goods.m_needItem1.m_itemDataID;
}
}  // namespace

Cost GetBuyCostIdAndPriceAndOldPrice(const msg::ShopGoodsRecord& goods) {
  const auto& item = goods.m_needItem1;
  const auto& currency = goods.m_currency1;
  if (costsItem(goods)) return {item.m_itemDataID, item.m_count, item.m_oldCount};
  return {currency.m_currencyType, currency.m_price, currency.m_oldPrice};
}

int64_t GetTotalCost(const msg::ShopGoodsRecord& goods, int64_t count) {
  Cost cost = GetBuyCostIdAndPriceAndOldPrice(goods);
  const auto& discounts =
      costsItem(goods) ? goods.m_needItem1.m_discountList : goods.m_currency1.m_discountList;
  if (discounts.empty()) return math::product(cost.price, count);

  std::map<int64_t, int64_t> prices;  // by purchase; the last one goes on
  for (auto [number, discount] : discounts)
    prices[number] = math::ceil(double(math::product(cost.oldPrice, discount)) / 10000);
  int64_t total = 0, others = count;
  for (auto [number, price] : prices) {
    int64_t purchase = math::difference(number, goods.m_buyNum);  // 1 is the next one
    if (purchase < 1 || purchase > count) continue;
    total = math::sum(total, price);
    --others;
  }
  return math::sum(total, math::product(prices.rbegin()->second, others));
}

int64_t leftToBuy(const msg::ShopGoodsRecord& goods) {
  enum { fixed = 1, byVip };
  int64_t limit = goods.m_limitType == fixed   ? goods.m_limitParam
                  : goods.m_limitType == byVip ? VipManager::GetVipFunData(goods.m_limitParam)
                                               : goods.m_limitNum;
  return math::difference(limit, goods.m_buyNum);
}

}  // namespace ShopManager
