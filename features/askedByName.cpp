#include "core/Module.h"
#include "features/bosses/TheOmenManager.h"
#include "features/promotions/PromotionCenterManager.h"
#include "features/wars/city/KingOfDragonCityManager.h"
#include "shared/buying/ShopManager.h"
#include "shared/player/VipManager.h"

// What others ask by name with arguments that may be left out, or for more than one result: they give and get plain
// values, a list for several of them.
namespace {

std::optional<int64_t> given(const Value& value) {
  return value.empty() ? std::nullopt : std::optional(value.whole());
}

namespace VipManager {

Value::Values GetVipFunData(int64_t functionId, const Value& vipLevel) {  // how often, and at which level
  if (const auto level = given(vipLevel)) return {::VipManager::GetVipFunData(functionId, *level), 0};
  return {::VipManager::GetVipFunData(functionId), ::VipManager::levelFor(functionId)};
}
Value::Values GetCurrMaxVipLv() {  // -1: it is lent, 1: bought
  const auto [level, kind] = ::VipManager::GetCurrMaxVipLv();
  return {level, int64_t{kind}};
}

}  // namespace VipManager

namespace ShopManager {

::ShopManager::Counts countsOf(const Value& pairs) {  // of an item and its count
  ::ShopManager::Counts counts;
  for (const Value& pair : pairs.list()) counts[pair.list()[0].whole()] = pair.list()[1].whole();
  return counts;
}
void GetShopGoodsMsgByNoShopId(const Value& counts, Function<void(Value::Values)> told) {
  ::ShopManager::GetShopGoodsMsgByNoShopId(countsOf(counts), [told](const ::ShopManager::Prices& prices) {
    Value::Values all;  // an item, what it costs, and in which currency
    for (const auto& [item, price] : prices) all.push_back(Value::Values{item, price.allCost, price.cType});
    told(all);
  });
}
void OpenQuickBuyNShopId(
    int64_t itemId, Callback<int64_t> bought, Callback<> failed, Callback<> leave, Callback<> back,
    int64_t count) {
  ::ShopManager::OpenQuickBuyNShopId(itemId, bought, failed, leave, back, std::max<int64_t>(count, 1));
}
void OpenQuickBuyMoreNShopId(const Value& counts, Callback<> bought, Callback<> leave, Callback<> back) {
  ::ShopManager::OpenQuickBuyMoreNShopId(countsOf(counts), bought, leave, back);
}

}  // namespace ShopManager

namespace KingOfDragonCityManager {

Value GetOpenWeeks(const Value& mergedDay) {  // nothing without any
  Value::Values days;
  for (int64_t day : ::KingOfDragonCityManager::GetOpenWeeks(given(mergedDay))) days.push_back(day);
  return days.empty() ? Value() : Value(days);
}

}  // namespace KingOfDragonCityManager

namespace PromotionCenterManager {

Value GetMultyNew(int64_t kind) {  // false, or true with how many times as much, and the activity
  const auto multiple = ::PromotionCenterManager::GetMultyNew(kind);
  return multiple ? Value(Value::Values{true, multiple->m_multiNum, multiple->m_id}) : Value(false);
}

void CheckTag(const Value& /*screen*/, int64_t kind, Node holder, Callback<> leave, Callback<> back) {
  ::PromotionCenterManager::CheckTag(holder, kind, leave, back);
}

}  // namespace PromotionCenterManager

namespace TheOmenManager {

Value GetCurMapBossList() {  // of each its id, when it comes back, and its level
  const auto bosses = ::TheOmenManager::GetCurMapBossList();
  if (!bosses) return {};
  Value::Values all;
  for (const auto& boss : *bosses) all.push_back(Value::Values{boss.bossid, boss.reborTime, boss.level});
  return all;
}

}  // namespace TheOmenManager
}  // namespace

MODULE("manager/VipManager", VipManager, GetVipFunData, GetCurrMaxVipLv)
MODULE(
    "manager/ShopManager", ShopManager, GetShopGoodsMsgByNoShopId, OpenQuickBuyNShopId,
    OpenQuickBuyMoreNShopId)
MODULE("manager/KingOfDragonCityManager", KingOfDragonCityManager, GetOpenWeeks)
MODULE("manager/PromotionCenterManager", PromotionCenterManager, GetMultyNew, CheckTag)
MODULE("manager/TheOmenManager", TheOmenManager, GetCurMapBossList)
