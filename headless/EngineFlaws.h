#pragma once
#include <set>
#include <string>
#include <string_view>

// Delays and faults that real engines have. Checks switch them on; at first there are none. The same things
// go wrong in each run.
namespace layer::headless {

struct EngineFlaws {
  double mapSeconds = 0;                    // seconds that each map takes to load
  double screenSeconds = 0;                 // seconds until a screen that opens later is there
  double extraAnimationSeconds = 0;         // seconds that each animation takes longer
  double effectSeconds = 0;                 // seconds until an effect on the player shows
  bool reusesRows = false;                  // a list that is filled again uses its rows in another order
  std::set<std::string> missingNodes = {};  // "ShopPanel/Goods": a node that its prefab lacks; or a prefab
  int64_t lacksOneIn = 0;                   // 60: one in 60 nodes, prefabs and models is lacking; 0: none
  int64_t failsOneIn = 0;                   // 60: one in 60 calls of setText and setSprite throws; 0: none
};
inline EngineFlaws engineFlaws;

bool isLacking(std::string_view name);
void failSometimes();  // throws in one of failsOneIn calls

}  // namespace layer::headless
