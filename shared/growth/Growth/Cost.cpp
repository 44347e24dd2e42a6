/*
 * Reads costs and gains out of table columns and checks costs against what the player holds. The
 * readers of columns use costOf for single entries, and addCost and addGoods merge entries of the
 * same item. A caller that only needs a yes or no takes hasAllOrShows; pay and payOrElse run a
 * callback instead, and pay is payOrElse with showWayTo as its answer to a lack. Bound diamonds
 * take a separate path there, because diamonds may replace them.
 */
#include "shared/growth/Growth/Cost.h"

#include "core/lookUp.h"
#include "core/textAndNumbers.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/growth/Growth/addCost.h"
#include "shared/items/ItemWayManager.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/player/Currencies.h"
#include "shared/player/CurrencyItem.h"

namespace layer {
namespace {

// Counts from the end, so {3, 1001, 5} and {1001, 5} both give 5 of item 1001. An entry needs at
// least two numbers.
Cost costOf(const List<int64_t>& entry, int64_t bag) { return {entry[entry.size() - 2], entry.back(), bag}; }

}  // namespace

int64_t Cost::held() const { return ItemBags::countOf(item, bag); }
Cost Cost::times(int64_t number) const {
  Cost all = *this;
  all.count = math::product(count, number);
  return all;
}

void addCost(List<Cost>& costs, const Cost& cost) {
  // Cost::enough() looks at one entry alone: with 4 held, two entries of 3 would each pass, while
  // the merged 6 doesn't.
  auto same =
      lookUpIf(costs, [&](const Cost& other) { return other.item == cost.item && other.bag == cost.bag; });
  if (same) same->count = math::sum(same->count, cost.count);
  else costs.push_back(cost);
}
List<Cost> allCosts(const Rows& column, int64_t bag) {
  List<Cost> costs;
  costs.reserve(column.size());
  for (const auto& entry : column) addCost(costs, costOf(entry, bag));
  return costs;
}

List<Cost> allCosts(const std::map<int64_t, int64_t>& byItem) {
  List<Cost> costs;
  for (auto [item, count] : byItem) costs.push_back({item, count});
  return costs;
}

List<Cost> firstCost(const Rows& column, int64_t bag) {
  return column.empty() ? List<Cost>() : List<Cost>{costOf(column[0], bag)};
}

// `first` + 1 has to lie within the column: in {1001, 5, 1002, 7}, `first` 2 gives 7 of item 1002.
Cost flatCost(const List<int64_t>& column, int64_t first) { return {column[first], column[first + 1]}; }

void addGoods(List<ItemCellData>& goods, const Rows& column, int64_t times) {
  for (const auto& entry : column) {
    // A currency given by its type becomes its item here, so both spellings end up in the same
    // cell.
    Cost given = costOf(entry, 0);
    int64_t count = math::product(given.count, times);
    auto same = lookUp(goods, given.item, &ItemCellData::m_itemId);
    if (same) same->m_itemNum = math::sum(same->m_itemNum, count);
    else goods.push_back({.m_itemId = given.item, .m_itemNum = count});
  }
}

void addRemains(List<ItemCellData>& goods, const Rows& column, int64_t times) {
  enum : int64_t { item = 1, currency };
  for (const auto& row : column)
    if (row[0] == item || row[0] == currency) addGoods(goods, {row}, times);
}

static void showWayTo(int64_t toItem, std::string_view textKey, const WayBack& around) {
  if (!textKey.empty()) say(textKey);
  ItemWayManager::show(toItem, around);
}
bool hasAllOrShows(const List<Cost>& costs, std::string_view textKey, const WayBack& around) {
  // Only the first cost that is lacking is shown, so the order of the list decides. An empty list
  // counts as paid for.
  auto missing = std::ranges::find_if_not(costs, &Cost::enough);
  if (missing == costs.end()) return true;
  showWayTo(missing->item, textKey, around);
  return false;
}

void pay(const List<Cost>& costs, std::string_view textKey, Callback<int64_t> paid, const WayBack& around) {
  // The text is copied into a string, since the callback may run after the caller's view has
  // ended.
  payOrElse(costs, std::move(paid), [textKey = std::string(textKey), around](int64_t item) {
    showWayTo(item, textKey, around);
  });
}
void payOrElse(const List<Cost>& costs, Callback<int64_t> paid, Callback<int64_t> lacks) {
  int64_t ofDiamonds = 0, ofBound = 0;
  for (const Cost& cost : costs) {
    const bool isBound = cost.item == CurrencyItem::boundDiamonds;
    // A lack of bound diamonds doesn't end the loop; they are only summed up, for the check below.
    if (cost.count < 0 || (!isBound && !cost.enough()))
      return lacks(cost.item);  // a negative count is a miscalculation
    if (isBound) ofBound = math::sum(ofBound, cost.count);
    if (cost.item == CurrencyItem::diamonds) ofDiamonds = math::sum(ofDiamonds, cost.count);
  }
  auto answered = [paid, lacks](PlayerInfo::CostVerdict code, int64_t diamonds) {
    // If the player declines the exchange, neither callback runs.
    if (code == PlayerInfo::costLacking) lacks(CurrencyItem::boundDiamonds);
    else if (code != PlayerInfo::costDeclined) paid(diamonds);
  };
  PlayerInfo::checkCurrencyEnough(CurrencyItem::boundDiamonds, ofBound, answered, true, ofDiamonds);
}

}  // namespace layer
