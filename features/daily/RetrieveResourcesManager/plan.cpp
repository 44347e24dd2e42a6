/*
 * Works out how much of the list the purse can pay. Both planners walk the list in order, take as
 * many of each resource as fit after what the earlier ones cost, and add a request for them; they
 * only read the purse and send nothing. Whether they go on after something didn't fit depends on
 * the currency and on Paid.
 */
#include "core/lastThatFits.h"
#include "core/textAndNumbers.h"
#include "features/daily/RetrieveResourcesManager/RetrieveResourcesManagerPrivate.h"
#include "shared/player/Currencies.h"
#include "shared/player/CurrencyItem.h"

namespace layer::RetrieveResourcesManager {
namespace {

void add(Plan& plan, const msg::Retrievable& resource, RetrievalCurrency kind, int64_t count) {
  constexpr int64_t ofPlan = 1;
  if (count > 0) plan.requests.push_back({resource.m_resID, kind, count, ofPlan});
}

}  // namespace

Price priceOfAll(RetrievalCurrency kind) {
  Price all;
  for (const auto& resource : forSale(kind))
    for (const auto& [item, amount] : price(resource, kind, retrievableCount(resource, kind)))
      all[item] = math::sum(all[item], amount);
  return all;
}

Plan planCoins() {
  Plan plan;
  Price spent;
  for (const auto& resource : forSale(coins)) {
    const Prices prices(resource, coins);
    // Checked together with what the plan has spent already. With 100 coins and two resources of 3
    // retrievals at 20 each, the first gets 3 and the second 2, and the plan stops there with
    // coins missing.
    const int64_t count = lastThatFits(resource.m_count_nor, [&](int64_t count) {
      return std::ranges::all_of(prices.normal, [&](const auto& each) {
        return PlayerInfo::checkCurrencyEnough(
                   each.first, math::sum(spent[each.first], prices.of(each.first, count)))
            .enough;
      });
    });
    add(plan, resource, coins, count);
    if (count < resource.m_count_nor) {
      plan.missing = CurrencyItem::coins;
      break;
    }
    for (const auto& [item, amount] : prices.normal)
      spent[item] = math::sum(spent[item], prices.of(item, count));
  }
  return plan;
}

Plan planDiamonds(Paid paid) {
  const int64_t boundHeld = PlayerInfo::purse().boundDiamonds, goldHeld = PlayerInfo::purse().diamonds;
  Plan plan{.missing = paid == Paid::byBound ? 0 : CurrencyItem::diamonds};
  int64_t bound = 0, gold = 0;  // what the plan spends so far; gold: unbound diamonds
  bool isShort = false;         // from then on only retrievals that cost no unbound ones are added

  for (const auto& resource : forSale(diamonds)) {
    const Prices prices(resource, diamonds);
    auto boundFor = [&](int64_t count) {
      return math::sum(bound, prices.of(CurrencyItem::boundDiamonds, count));
    };
    auto goldFor = [&](int64_t count) { return math::sum(gold, prices.of(CurrencyItem::diamonds, count)); };
    auto needsGold = [&](int64_t count) { return prices.of(CurrencyItem::diamonds, count) > 0; };
    const bool boundOnly = paid == Paid::byBound || isShort;
    const int64_t all = isShort ? resource.m_count_nor : retrievableCount(resource, diamonds);
    const int64_t count = lastThatFits(all, [&](int64_t count) {
      if (boundOnly) return !needsGold(count) && boundFor(count) <= boundHeld;
      // Only the sum matters here: 50 bound and 30 unbound diamonds can pay prices of 70 and 10.
      if (paid == Paid::byBoth)
        return math::sum(boundFor(count), goldFor(count)) <= math::sum(boundHeld, goldHeld);
      return boundFor(count) <= boundHeld && goldFor(count) <= goldHeld;
    });
    add(plan, resource, diamonds, count);
    // boundFor adds to `bound` itself, so it mustn't be asked about this count again after this
    // line. needsGold below reads the prices alone.
    bound = boundFor(count);
    gold = goldFor(count);

    // Stops only if bound diamonds are what ran out. If the next retrieval needs unbound ones, the
    // resources after this one may still be payable.
    if (paid == Paid::byBound && count < all && !needsGold(count + 1)) {
      plan.missing = CurrencyItem::boundDiamonds;
      break;
    }
    if (paid == Paid::byBoth && !count) break;
    if (paid == Paid::eachByItsOwn) {
      // Not even one normal retrieval fits, so the plan ends here. A resource that is paid in part
      // lets it go on, but without unbound diamonds.
      if (!count && resource.m_count_nor) {
        plan.missing = CurrencyItem::boundDiamonds;
        break;
      }
      isShort |= count < all;
    }
  }
  return plan;
}

}  // namespace layer::RetrieveResourcesManager
