#include "shared/buying/Spent.h"

#include "core/Hears.h"
#include "core/ModuleState.h"
#include "core/helper.h"
#include "core/lookUp.h"
#include "core/timer.h"
#include "shared/bag/ItemBagBaseClass/ItemBagBaseClass.h"
#include "shared/growth/Growth/Cost.h"
#include "shared/player/CurrencyItem.h"

namespace Spent {
namespace {

struct Account {
  int64_t held = 0;  // as told last
  int64_t due = 0;
  int64_t gone = 0;  // told of before anybody knew that it was taken
  double until = 0;
};
AccountState<std::map<int64_t, Account>> accounts;  // by item

Account& accountOf(int64_t item) {
  const auto [found, isNew] = accounts->try_emplace(item);
  Account& account = found->second;
  if (isNew) account.held = Cost(item).held();
  if (timer::time() >= account.until) account.due = 0;
  return account;
}

void hear() {
  for (auto& [item, account] : *accounts) {
    const int64_t now = Cost(item).held(), less = std::exchange(account.held, now) - now;
    if (less <= 0) continue;
    const int64_t expected = std::min(less, account.due);
    account.due -= expected;
    account.gone += less - expected;
  }
}
const Hears news{ItemBagBaseClass::itemsChanged, hear};

}  // namespace

Callback<> on(PriceLadder::Costs costs) {
  using CurrencyItem::boundDiamonds, CurrencyItem::diamonds;
  const int64_t bound = valueAt(costs, boundDiamonds),
                standIn = std::max<int64_t>(0, bound - left(boundDiamonds));
  if (standIn) costs[boundDiamonds] -= standIn, PriceLadder::add(costs, diamonds, standIn);
  for (auto& [item, amount] : costs) amount = math::sum(amount, accountOf(item).gone);
  return [costs] {
    constexpr double patience = 10;
    for (auto [item, amount] : costs) {
      Account& account = accountOf(item);
      account.due = math::sum(account.due, std::max<int64_t>(0, amount - account.gone));
      account.until = timer::time() + patience;
    }
  };
}

int64_t due(int64_t item) {
  const auto account = lookUp(*accounts, item);
  return account && timer::time() < account->until ? account->due : 0;
}
int64_t left(int64_t item) { return Cost(item).held() - due(item); }

}  // namespace Spent
