#pragma once
#include <set>
#include <string>
#include <string_view>

// What other engines do, where this one is complete and at once. The same things go wrong in each run.
namespace layer::headless {

struct EngineFlaws {
  double mapSeconds = 0;                    // seconds that each map takes to load
  double screenSeconds = 0;                 // seconds until a screen that opens later is there
  double extraAnimationSeconds = 0;         // seconds that each animation takes longer
  double effectSeconds = 0;                 // seconds until an effect on the player shows
  bool reusesRows = false;                  // a list that is filled anew hands out its rows in another order
  std::set<std::string> missingNodes = {};  // nodes, by their place in a prefab: "ShopPanel/Goods"
  int64_t lacksOneIn = 0;                   // so many nodes, effects and models. 0: none
  int64_t failsOneIn = 0;                   // so many calls throw
};
inline EngineFlaws engineFlaws;

bool isLacking(std::string_view what);
void failSometimes();  // throws now and then

}  // namespace layer::headless
