/*
 * Works out the joint price of a bundle and whether all of it can be had at once. canBeHad()
 * checks the stock before the money. askAnew() refreshes what the shop has told and hands on to
 * waitForSpent(), which looks again every half second while a purchase can't be afforded but spent
 * amounts are still due.
 */
#include "shared/buying/PurchaseBundle.h"

#include "core/lookUp.h"
#include "core/textAndNumbers.h"
#include "core/timer.h"
#include "shared/buying/Spent.h"
#include "shared/growth/Growth/Cost.h"
#include "shared/player/Currencies.h"
#include "shared/player/CurrencyItem.h"

namespace layer {

PriceLadder::Costs PurchaseBundle::price() const {
  PriceLadder::Costs all = costs;
  for (auto [item, count] : goods)
    if (const auto cost = ShopManager::priceOf(item, count)) PriceLadder::add(all, cost->item, cost->count);
  // Items that come to zero are dropped, so canBeHad() doesn't check the player's amount of them.
  std::erase_if(all, [](const auto& cost) { return cost.second == 0; });
  return all;
}

bool PurchaseBundle::canBeHad() const {
  using CurrencyItem::boundDiamonds, CurrencyItem::diamonds;
  // Goods that the shop hasn't told yet count as 0 for sale, so the bundle can't be had until they
  // are known.
  for (auto [item, count] : goods)
    if (ShopManager::countForSale(item).value_or(0) < count) return false;
  const PriceLadder::Costs all = price();
  // Diamonds that the bundle costs or that are still due can't also stand in for bound ones. With
  // 30 in the price and 20 due, 50 go into the check of bound diamonds.
  const int64_t ofDiamonds = math::sum(valueAt(all, diamonds), Spent::due(diamonds));
  return std::ranges::all_of(all, [ofDiamonds](const auto& cost) {
    const auto [item, amount] = cost;
    return amount >= 0 &&
           PlayerInfo::checkCurrencyEnough(
               item, math::sum(amount, Spent::due(item)), {}, false, item == boundDiamonds ? ofDiamonds : 0)
               .enough;
  });
}

void PurchaseBundle::askAnew(Callback<> then) const {
  ShopManager::askAnew(goods, [bundle = *this, then] { bundle.waitForSpent(then); });
}
void PurchaseBundle::waitForSpent(Callback<> then) const {
  constexpr double aMoment = 0.5;
  PriceLadder::Costs all = price();
  // Diamonds may make up for missing bound ones.
  if (all.contains(CurrencyItem::boundDiamonds)) all[CurrencyItem::diamonds];
  const bool isDue = std::ranges::any_of(all, [](const auto& cost) { return Spent::due(cost.first) > 0; });
  if (canBeHad() || !isDue) return then();
  timer::delay(aMoment, [bundle = *this, then] { bundle.waitForSpent(then); });
}

}  // namespace layer
