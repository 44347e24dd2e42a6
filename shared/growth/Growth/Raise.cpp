#include "shared/growth/Growth/Raise.h"

#include "core/helper.h"
#include "core/lookUp.h"

Meal Raise::meal(const Cost& bought) const {
  Meal meal;
  int64_t missing = math::difference(fullExp, exp);
  for (const Food& each : food) {
    if (missing <= 0) break;
    const int64_t held = std::max(Cost{each.item}.held(), each.item == bought.item ? bought.count : 0);
    int64_t count = std::min(math::howMany(missing, each.exp), held);
    if (count <= 0) continue;
    int64_t gives = math::product(count, each.exp);
    meal.items.push_back({each.item, count});
    meal.exp = math::sum(meal.exp, gives);
    missing -= gives;
  }
  for (Cost& item : meal.items) {  // a big one at the end makes small ones needless
    const int64_t exp = lookUp(food, item.item, &Food::item)->exp,
                  needless = std::min(item.count, std::max<int64_t>(-missing, 0) / exp);
    item.count -= needless;
    meal.exp -= needless * exp;
    missing += needless * exp;
  }
  erase_if(meal.items, [](const Cost& item) { return item.count == 0; });
  return meal;
}

namespace {
bool isPaid(const Raise& raise) {
  return raise.allowed && !raise.isFull() && std::ranges::all_of(raise.costs, &Cost::enough);
}
}  // namespace

bool Raise::can() const { return isPaid(*this) && (exp >= fullExp || meal().exp >= fullExp - exp); }
bool Raise::canStart() const { return isPaid(*this) && (exp >= fullExp || !meal().items.empty()); }
