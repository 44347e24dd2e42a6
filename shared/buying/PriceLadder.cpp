/*
 * Works out what the next purchases on a ladder cost, as amounts per currency item, and writes or
 * pays such amounts.
 */
#include "shared/buying/PriceLadder.h"

#include "core/textAndNumbers.h"
#include "host/Texts.h"
#include "schema/MoreRuns.h"
#include "shared/growth/Growth/Cost.h"
#include "shared/items/ItemWayManager.h"
#include "shared/notices/say.h"
#include "shared/player/Currencies.h"
#include "shared/player/CurrencyItem.h"

namespace layer::PriceLadder {

using CurrencyItem::boundDiamonds, CurrencyItem::diamonds;

// A step holds from its number until the next one begins, the last without end. With step 1 at 10,
// step 3 at 20, 1 bought and a count of 3, purchases 2 to 4 cost 10 + 20 + 20 = 50. An unknown
// ladder or a count of 0 gives an empty result.
Costs price(int64_t ladder, int64_t bought, int64_t count) {
  std::map<int64_t, LookupResult<ConsumptionTimeRow>> steps;
  for (const auto& row : ConsumptionTimeData.rows())
    if (row.ID == ladder) steps[row.Step] = &row;

  Costs costs;
  // `end` is the first purchase no longer included. A negative `bought` counts as 0.
  const int64_t first = math::sum(std::max<int64_t>(0, bought), 1), end = math::sum(first, count);
  for (auto step = steps.begin(); step != steps.end(); ++step) {
    const auto next = std::next(step);
    const int64_t from = std::max(first, step->first),
                  to = next == steps.end() ? end : std::min(end, next->first);
    if (from >= to) continue;
    add(costs, CurrencyType::asItem(step->second->CostCurrType),
        math::product(step->second->CostCurrCons, to - from));
  }
  return costs;
}

void add(Costs& costs, int64_t item, int64_t amount) {
  int64_t& cost = costs[item];
  cost = math::sum(cost, amount);
}

std::string text(const Costs& costs) {
  std::string all;
  for (auto [itemId, amount] : costs)
    if (amount > 0) all += str(all.empty() ? "" : " ", "<Item size=30 style=1 cfgid=", itemId, ">", amount);
  return all.empty() ? ScriptCallHost::phrase("PriceLadder_Nothing") : all;
}

void pay(const Costs& costs, Callback<> paid, const WayBack& around) {
  auto lacks = [around](int64_t itemId) {
    say("AutoExport1286");
    // Whoever lacks bound diamonds is shown the ways to get diamonds.
    ItemWayManager::show(itemId == boundDiamonds ? diamonds : itemId, around);
  };
  payOrElse(allCosts(costs), std::move(paid), lacks);
}

}  // namespace layer::PriceLadder
