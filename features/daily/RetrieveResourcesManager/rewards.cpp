/*
 * Looks up what a missed resource gives and what it costs. Its row in RecoveryData names the kind,
 * which picks the reward table and the key; rewardsOf then gathers the items, boxes, experience
 * and money of one retrieval, and rewards() works out the whole count from that. Prices holds what
 * one normal and one extra retrieval cost, and price() adds them up for a count.
 */
#include "config/columns.h"
#include "config/lastReached.h"
#include "core/lookUp.h"
#include "core/textAndNumbers.h"
#include "features/daily/LevelShare.h"
#include "features/daily/RetrieveResourcesManager/RetrieveResourcesManagerPrivate.h"
#include "schema/MoreRuns.h"
#include "shared/activities/Schedule.h"
#include "shared/player/Currencies.h"
#include "shared/player/CurrencyItem.h"
#include "shared/player/Me.h"
#include "shared/screens/CommonUI/Cells.h"

namespace layer::RetrieveResourcesManager {
namespace {

using Rows = List<List<int64_t>>;

// The FindType of what was missed: it decides in which table its rewards stand.
enum Kind : int64_t { star = 1, level, ghost, eif, special, task, otherTask, limited };

// `second`: of limited ones the second retrieval has other rewards.
LookupResult<RecoveryRewardRow> rewardRow(
    const msg::Retrievable& resource, int64_t kind, bool second = false) {
  // A parameter that the resource doesn't have counts as 0.
  auto parameter = [&](int64_t place) {
    return place < resource.m_params.size() ? resource.m_params[place] : 0;
  };
  const int64_t id = resource.m_resID;
  // The resource with id 4 reads the same row whatever key the case has built.
  auto get = [id](auto& table, std::string_view key) -> LookupResult<RecoveryRewardRow> {
    constexpr int64_t withOneRow = 4;
    return table.Get(id == withOneRow ? "4_120001" : key);
  };
  switch (kind) {
    case star: return get(RecoveryStarData, key(id, parameter(0), parameter(1)));
    case level: return get(RecoveryLvData, key(id, parameter(0)));
    case eif: return get(RecoveryEifData, key(id, parameter(0)));
    case special: return get(RecoverySpecialData, key(id));
    case task:
    case otherTask: return get(RecoveryTsakData, key(id));
    case limited: return get(RecoveryLimitData, key(id, parameter(second ? 1 : 0)));
    case ghost: {
      // The id plays no part here: the player's level picks the row, with both limits included. If
      // ranges overlap, the last row wins; if none fits, the result stays empty.
      LookupResult<RecoveryRewardRow> fitting;
      for (const auto& row : RecoveryGhostData.rows())
        if (row.MinLv <= PlayerInfo::me().level && PlayerInfo::me().level <= row.MaxLv) fitting = &row;
      return fitting;
    }
  }
  // A kind without a table has no row, so isKnown turns it down and it stays out of the list.
  return {};
}

void add(Gains& gains, int64_t item, int64_t count, int64_t bound) {
  gains.push_back({.m_itemId = item, .m_itemNum = count, .m_bind = bound});
}

// Adds the boxes of the highest tier that the player had passed.
void addBoxes(Gains& gains, const Rows& tiers, const Rows& boxes, int64_t passed, int64_t order) {
  // If no tier is reached, no box is added.
  const auto reached = lastReached(tiers, passed);
  for (const auto& box : boxes)
    guarded([&] {
      const auto [ofTier, ofOrder, item, isBound, amount] = columns<5>(box);
      if (reached && ofTier == *reached && ofOrder == order) add(gains, item, amount, isBound);
    });
}

// The rewards of one retrieval. If they depend on CommonUI::rewardTier, each row begins with its tier.
Gains rewardsOf(
    const msg::Retrievable& resource, int64_t findType, const RecoveryRewardRow& row,
    RetrievalCurrency kind) {
  const bool byCoins = kind == coins, hasOrders = findType == special || findType == limited;
  const int64_t order = hasOrders ? CommonUI::rewardTier(row.OrderReward) : 0;
  auto each = [&](const Rows& rows, auto take) {
    for (const auto& entry : rows)
      guarded([&] {
        if (!hasOrders || entry[0] == order) take(entry);
      });
  };

  Gains all;
  // Collected by item first, so that the experience and money worked out below join the currencies
  // from the item rows.
  std::map<int64_t, int64_t> currencies;
  const Rows& items = byCoins ? row.CoinFindItem : row.DiamondFindItem;
  if (hasOrders) all = CommonUI::rewards(items, order);
  else
    each(items, [&](const List<int64_t>& entry) {
      constexpr int64_t currency = 2;
      const auto [ofOrder, rewardKind, id, isBound, amount] = columns<5>(entry);
      if (rewardKind == currency) currencies[CurrencyType::asItem(id)] = amount;
      else add(all, id, amount, isBound);
    });
  if (findType == special)
    addBoxes(
        all, row.Hierarchy, byCoins ? row.CoinAwardBoxNewTwo : row.DiamondAwardBoxNewTwo,
        resource.m_params.empty() ? 0 : resource.m_params[0], order);

  int64_t experience = 0, money = 0;
  each(byCoins ? row.CoinFindExp : row.DiamondFindExp, [&](const List<int64_t>& entry) {
    // Counted from the end, as a tier in front shifts the columns: in a row of 5 they start at 1,
    // in a row of 4 at 0.
    const int64_t first = entry.size() - 4;
    experience = math::sum(
        experience,
        levelShare::experience(entry[first], entry[first + 1], entry[first + 2], entry[first + 3]));
  });
  each(byCoins ? row.CoinFindGold : row.DiamondFindGold, [&](const List<int64_t>& entry) {
    const int64_t first = entry.size() - 2;
    money = math::sum(money, levelShare::money(entry[first], entry[first + 1]));
  });
  // Checked first, because operator[] would otherwise leave an entry of 0 among the rewards.
  if (experience > 0) currencies[CurrencyItem::experience] = experience;
  if (money > 0) currencies[CurrencyItem::coins] = math::sum(currencies[CurrencyItem::coins], money);
  for (auto [item, count] : currencies) add(all, item, count, 0);
  return all;
}

}  // namespace

bool isKnown(const msg::Retrievable& resource) {
  auto row = RecoveryData.Get(resource.m_resID);
  return row && rewardRow(resource, row->FindType);
}

Gains rewards(const msg::Retrievable& resource, RetrievalCurrency kind, int64_t count) {
  const int64_t findType = RecoveryData.Get(resource.m_resID).orEmpty().FindType;
  auto row = rewardRow(resource, findType);
  if (!row) return {};
  Gains all = rewardsOf(resource, findType, *row, kind);
  // Except for limited ones, each retrieval gives the same: 40 of an item taken 3 times make 120.
  if (findType != limited) {
    for (auto& cell : all) cell.m_itemNum = math::product(cell.m_itemNum, count);
    return all;
  }
  auto second = rewardRow(resource, limited, true);
  // The second row counts only if both normal retrievals are taken together; otherwise the rewards
  // of the first stand as they are.
  if (count != 2 || resource.m_count_nor != 2 || !second) return all;
  for (const auto& cell : rewardsOf(resource, limited, *second, kind)) {
    // Both rows may give the same item: 10 and 5 then become one cell of 15, which keeps the first
    // one's m_bind.
    auto same = lookUp(all, cell.m_itemId, &ItemCellData::m_itemId);
    if (!same) all.push_back(cell);
    else same->m_itemNum = math::sum(same->m_itemNum, cell.m_itemNum);
  }
  return all;
}

// With 2 normal ones at 10 and extra ones at 15, 3 retrievals cost 2 * 10 + 1 * 15 = 35.
int64_t Prices::of(int64_t item, int64_t count) const {
  auto each = [item](const Price& price) { return valueAt(price, item); };
  return math::sum(
      math::product(each(normal), std::min(count, normalCount)),
      math::product(each(extra), std::max<int64_t>(0, count - normalCount)));
}
Prices::Prices(const msg::Retrievable& resource, RetrievalCurrency kind) : normalCount(resource.m_count_nor) {
  const auto& row = RecoveryData.Get(resource.m_resID).orEmpty();
  for (const auto& cost : row.FindCost)
    guarded([&] {
      const auto [ofKind, currency, price] = columns<3>(cost);
      // RetrievalCurrency starts at 0 but this column at 1, so 1 stands for coins and 2 for
      // diamonds.
      if (ofKind == kind + 1) normal[CurrencyType::asItem(currency)] = price;
    });
  // Coins buy no extra retrievals, so `extra` stays empty.
  if (kind == coins) return;
  auto surcharge = ConsumptionTimeData.Get(key(row.ConsumptionId, 1));
  if (!surcharge) return;  // without that row the extra ones cost nothing
  constexpr int64_t whole = 10000;
  // FindOther is a rate in ten-thousandths: 5000 with a CostCurrCons of 20 adds 10.
  const int64_t more = math::howMany(math::product(row.FindOther, surcharge->CostCurrCons), whole);
  extra = normal;
  // The surcharge may be in a currency that the normal price lacks; its entry then starts at 0.
  int64_t& amount = extra[CurrencyType::asItem(surcharge->CostCurrType)];
  amount = math::sum(amount, more);
}

Price price(const msg::Retrievable& resource, RetrievalCurrency kind, int64_t count) {
  const Prices each(resource, kind);
  Price all;
  // An item in both parts is set twice to the same sum, since of() already covers both. Sums of 0
  // are left out, so what costs nothing has an empty price.
  for (const Price* part : {&each.normal, &each.extra})
    for (const auto& [item, amount] : *part)
      if (const int64_t sum = each.of(item, count)) all[item] = sum;
  return all;
}

}  // namespace layer::RetrieveResourcesManager
