#pragma once
#include <map>
#include <string_view>

#include "core/List.h"
#include "host/Callback.h"
#include "screens/detours.h"
#include "shared/cells/ItemCellData.h"
#include "shared/player/Currencies.h"

namespace layer {

// Costs and gains as the columns of tables list them. The last two numbers of an entry are an item and its
// count; numbers ahead of them, such as a kind, don't matter here. An id below 100 is a currency.

using Rows = List<List<int64_t>>;

// An item, and how many of it. A currency may be given by its type, and is kept as its item. Beware: the type
// of bound diamonds is 0, so Cost{0, 5} is five of them. Where a table has 0 for "none", check that first.
// Cost{} costs nothing.
struct Cost {
  int64_t item = 0, count = 0;
  int64_t bag = 0;  // 0: the bag to which such items belong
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
// From counts by item, as a PriceLadder returns them.
List<Cost> allCosts(const std::map<int64_t, int64_t>& byItem);
// For columns of which only the first entry counts.
List<Cost> firstCost(const Rows& column, int64_t bag = 0);
// The item stands at `first`, its count behind it.
Cost flatCost(const List<int64_t>& column, int64_t first = 0);

// Adds what a column gives, `times` times. Each item gets one cell.
void addGoods(List<ItemCellData>& goods, const Rows& column, int64_t times = 1);
// The same for what something gives when it is broken down. Entries begin with their kind there, and only
// items and currencies count.
void addRemains(List<ItemCellData>& goods, const Rows& column, int64_t times = 1);

// True if the player has all of it. If not, they read the text, if there is one, and a screen lists where
// the missing item can be got; `around` closes the caller's screen before the player goes there, and
// opens it again.
bool hasAllOrShows(const List<Cost>& costs, std::string_view textKey, const WayBack& around = {});

// Runs `paid`, which sends the request, if the player has all of it. If bound diamonds are missing, diamonds
// can stand in for them, once the player has agreed; `paid` hears how many. If something else is missing,
// pay() does what hasAllOrShows() does, and payOrElse() calls `lacks` with that item.
void pay(
    const List<Cost>& costs, std::string_view textKey, Callback<int64_t> paid, const WayBack& around = {});
void payOrElse(const List<Cost>& costs, Callback<int64_t> paid, Callback<int64_t> lacks);
inline void pay(
    const Cost& cost, std::string_view textKey, Callback<int64_t> paid, const WayBack& around = {}) {
  pay(List<Cost>{cost}, textKey, std::move(paid), around);
}

}  // namespace layer
