#pragma once
#include <map>
#include <string_view>

#include "core/List.h"
#include "host/Callback.h"
#include "screens/detours.h"
#include "shared/cells/ItemCellData.h"
#include "shared/player/Currencies.h"

namespace layer {

// What something costs and what it gives, as the columns of tables tell it: the last two numbers of an entry
// are an item and its count, whatever kind stands ahead of them. An id below 100 is a currency.

using Rows = List<List<int64_t>>;

// A currency may be named by its type or as an item, and is kept as the item. Cost{} is nothing, Cost{0, 5} is five bound
// diamonds: where a table has 0 for none, look first.
struct Cost {
  int64_t item = 0, count = 0;
  int64_t bag = 0;  // 0 is the one where such items lie
  constexpr Cost() = default;
  constexpr explicit Cost(int64_t id) : Cost(id, 0) {}
  constexpr Cost(int64_t id, int64_t count, int64_t bag = 0)
      : item(CurrencyType::asItem(id)), count(count), bag(bag) {}
  int64_t held() const;
  bool enough() const { return held() >= count; }
  Cost times(int64_t number) const;
  bool operator==(const Cost&) const = default;
};

List<Cost> allCosts(const Rows& column, int64_t bag = 0);
List<Cost> allCosts(const std::map<int64_t, int64_t>& byItem);  // as the PriceLadder adds them up
List<Cost> firstCost(const Rows& column, int64_t bag = 0);      // where the first entry alone counts
Cost flatCost(const List<int64_t>& column, int64_t first = 0);  // an item and its count from that place on

// What a column gives, so many times: one cell for each item.
void addGoods(List<ItemCellData>& goods, const Rows& column, int64_t times = 1);
// The same for what is broken down, whose rows begin with their kind: only items and currencies come of it.
void addRemains(List<ItemCellData>& goods, const Rows& column, int64_t times = 1);

// Whether the player has it all. If not, they read that text, if any, and are led to where the missing item
// can be got, and back.
bool afford(const List<Cost>& costs, std::string_view textKey, const WayBack& around = {});

// The player pays it all: diamonds stand in for bound ones, once they agree. Paid hears how many. If they can't, it is as
// above, or as the caller says, who hears which item is missing.
void pay(
    const List<Cost>& costs, std::string_view textKey, Callback<int64_t> paid, const WayBack& around = {});
void payOrElse(const List<Cost>& costs, Callback<int64_t> paid, Callback<int64_t> lacks);
inline void pay(
    const Cost& cost, std::string_view textKey, Callback<int64_t> paid, const WayBack& around = {}) {
  pay(List<Cost>{cost}, textKey, std::move(paid), around);
}

}  // namespace layer
