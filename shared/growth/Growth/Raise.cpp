#include "shared/growth/Growth/Raise.h"

#include "core/helper.h"

Meal Raise::meal() const {
  Meal meal;
  int64_t missing = math::difference(fullExp, exp);
  for (const Food& each : food) {
    if (missing <= 0) break;
    int64_t count = std::min(math::howMany(missing, each.exp), Cost{each.item}.held());
    if (count <= 0) continue;
    int64_t gives = math::product(count, each.exp);
    meal.items.push_back({each.item, count});
    meal.exp = math::sum(meal.exp, gives);
    missing -= gives;
  }
  return meal;
}

namespace {
bool isPaid(const Raise& raise) {
  return raise.allowed && !raise.isFull() && std::ranges::all_of(raise.costs, &Cost::enough);
}
}  // namespace

bool Raise::can() const { return isPaid(*this) && (exp >= fullExp || meal().exp >= fullExp - exp); }
bool Raise::canStart() const { return isPaid(*this) && (exp >= fullExp || !meal().items.empty()); }
