#pragma once
#include <set>
#include <string>
#include <string_view>

// What other engines do, where this one is complete and at once. The same things go wrong in each run.
namespace layer::headless {

struct Engine {
  double map = 0;                      // seconds that each map takes to load
  double loading = 0;                  // seconds until a screen that opens later is there
  double late = 0;                     // seconds that each animation takes longer
  double effect = 0;                   // seconds until an effect on the player shows
  bool reusesRows = false;             // a list that is filled anew hands out its rows in another order
  std::set<std::string> lacking = {};  // nodes, by their place in a prefab: "ShopPanel/Goods"
  int64_t lacksOneIn = 0;              // so many nodes, effects and models. 0: none
  int64_t failsOneIn = 0;              // so many calls throw
};
inline Engine engine;

bool isLacking(std::string_view what);
void mayFail();  // throws now and then

}  // namespace layer::headless
