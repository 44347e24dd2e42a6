/*
 * Keeps, by item, a list of payments that the server has agreed to but not yet shown in the purse
 * or bags. The callback from on() adds payments, and news from the bags or of currencies goes
 * through settleOldest, which strikes one off. What is still due is subtracted from what the
 * player holds, and on() itself uses that difference to split a price between bound and other
 * diamonds.
 */
#include "shared/buying/Spent.h"

#include <set>

#include "core/ModuleState.h"
#include "core/eventHub.h"
#include "core/lookUp.h"
#include "core/message.h"
#include "core/textAndNumbers.h"
#include "core/timer.h"
#include "schema/PlayerInfo.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/growth/Growth/Cost.h"
#include "shared/player/Currencies.h"
#include "shared/player/CurrencyItem.h"

namespace layer::Spent {
namespace {

struct Payment {
  int64_t amount = 0;
  // From this time on the payment no longer counts, even while it is still in the list.
  double until = 0;
  bool isDue() const { return timer::time() < until; }
};
struct Account {
  List<Payment> payments = {};  // the oldest first
  int64_t otherNews = 0;        // how often the item was told while no payment was due
};
struct State {
  std::map<int64_t, Account> accounts;  // by item
  std::set<int64_t> named;              // items of which the current change of the bags tells
};
AccountState<State> state;

// News of an item stand for its oldest payment, whatever the number: the player may
// have got others at the same time.
void settleOldest(int64_t item) {
  auto account = lookUp(state->accounts, item);
  if (!account) return;
  auto& payments = account->payments;
  // Expired payments go first, or this news would be spent on one of them and a newer payment
  // would stay due.
  erase_if(payments, [](const Payment& payment) { return !payment.isDue(); });
  if (payments.empty()) ++account->otherNews;
  else payments.erase(payments.begin());
}

const OwnsBags bags{
    {.put = [](int64_t, const BagItemRecord& item, BagOwner::Cause) { state->named.insert(item.m_cfg_id); },
     .drop =
         [](int64_t, const List<int64_t>& ids) {
           for (int64_t id : ids) state->named.insert(ItemBags::itemOfGone(id));
         },
     .after =
         [](int64_t, bool) {
           // The set is emptied before settling. An item that changed in several stacks is in it
           // once, so one change of the bags settles one payment.
           for (int64_t item : std::exchange(state->named, {})) settleOldest(item);
         }}};

void GS2U_currency_update(const msg::GS2U_currency_update& update) {
  settleOldest(CurrencyType::asItem(update.m_currency.m_id));
}
void GS2U_currency_list(const msg::GS2U_currency_list& list) {
  for (const auto& currency : list.m_currencyList) settleOldest(CurrencyType::asItem(currency.m_id));
}
const Handlers handlers{GS2U_currency_update, GS2U_currency_list};

}  // namespace

Callback<> on(PriceLadder::Costs costs) {
  using CurrencyItem::boundDiamonds, CurrencyItem::diamonds;
  // Diamonds stand in for missing bound ones: with a price of 100 bound and 70 left, 30 move over,
  // so 70 bound and 30 diamonds are noted.
  const int64_t bound = valueAt(costs, boundDiamonds),
                standIn = std::max<int64_t>(0, bound - left(boundDiamonds));
  if (standIn) costs[boundDiamonds] -= standIn, PriceLadder::add(costs, diamonds, standIn);
  std::erase_if(costs, [](const auto& cost) { return cost.second <= 0; });  // no news would ever settle it
  std::map<int64_t, int64_t> before;
  for (auto [item, amount] : costs) before[item] = state->accounts[item].otherNews;
  // If otherNews has moved since the request, the news came before the answer. Noting the payment
  // then would hold back money that is already gone.
  return [costs, before] {
    constexpr double patience = 10;
    for (auto [item, amount] : costs)
      if (Account& account = state->accounts[item]; account.otherNews == before.at(item))
        account.payments.push_back({amount, timer::time() + patience});
  };
}

int64_t due(int64_t item) {
  int64_t sum = 0;
  if (const auto account = lookUp(state->accounts, item))
    for (const Payment& payment : account->payments)
      if (payment.isDue()) sum = math::sum(sum, payment.amount);
  return sum;
}
int64_t left(int64_t item) { return Cost(item).held() - due(item); }

}  // namespace layer::Spent
