/*
 * Plans which experience items to eat for the rest of a level. can() and canStart() both build on
 * that plan, once the costs and conditions of the step are met.
 */
#include "shared/growth/Growth/Raise.h"

#include "core/textAndNumbers.h"

namespace layer {

Meal Raise::meal(const Cost& bought) const {
  Meal meal;
  int64_t missing = math::difference(fullExp, exp);
  List<int64_t> expOfOne;  // of each item of the meal
  for (const Food& each : food) {
    if (missing <= 0) break;
    Cost eaten{each.item};
    const int64_t held = std::max(eaten.held(), eaten.item == bought.item ? bought.count : 0);
    eaten.count = std::min(math::howMany(missing, each.exp), held);
    if (eaten.count <= 0) continue;
    int64_t gives = math::product(eaten.count, each.exp);
    meal.items.push_back(eaten);
    expOfOne.push_back(each.exp);
    meal.exp = math::sum(meal.exp, gives);
    // Below zero this is a surplus, from which the next loop takes back earlier items. At -25,
    // three items worth 10 each shrink to one, since 25 / 10 = 2 are needless, and -5 remains.
    missing -= gives;
  }
  if (eatsInTurn) return meal;
  // If the last item gives much experience, some of the small ones before it aren't needed.
  for (int64_t place = 0; place < meal.items.size(); ++place) {
    Cost& item = meal.items[place];
    const int64_t exp = expOfOne[place],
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

// A step that takes no experience has both values at 0 and passes here without any food.
bool Raise::can() const { return isPaid(*this) && (exp >= fullExp || meal().exp >= fullExp - exp); }
bool Raise::canStart() const { return isPaid(*this) && (exp >= fullExp || !meal().items.empty()); }

}  // namespace layer
