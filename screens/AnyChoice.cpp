#include "screens/AnyChoice.h"

#include <algorithm>
#include <map>
#include <vector>

#include "core/ModuleState.h"
#include "core/guarded.h"

namespace {

std::vector<AnyChoice*> all;
struct Left {
  int64_t first;
  AnyChoice::Known tab;
};
MapState<std::map<uint64_t, std::vector<Left>>> tabsLeft;  // of each screen, by its strips

}  // namespace

AnyChoice::AnyChoice() { all.push_back(this); }
AnyChoice::~AnyChoice() { std::erase(all, this); }

std::vector<AnyChoice*> AnyChoice::of(UIScene screen) {
  std::vector<AnyChoice*> its;
  std::ranges::copy_if(all, std::back_inserter(its), [=](const AnyChoice* one) {
    Node node = one->place();
    while (node && node != screen) node = node.parent();
    return bool(node);
  });
  return its;
}

void AnyChoice::opens(UIScene screen, const Function<void()>& show) {
  std::map<const AnyChoice*, int64_t> before;
  for (const AnyChoice* one : of(screen)) before[one] = one->chosenNow().number;
  show();
  for (AnyChoice* one : of(screen))  // where the player had turned it before it hid, the screen hasn't chosen
    if (const int64_t tab = one->chosenNow().number; !one->first_ || before[one] != tab) one->first_ = tab;
}
void AnyChoice::leaves(UIScene screen) {
  std::vector<Left> tabs;
  for (const AnyChoice* one : of(screen)) tabs.push_back({one->first_, one->chosenNow()});
  if (!tabs.empty()) (*tabsLeft)[screen.key()] = std::move(tabs);
}
void AnyChoice::forget(UIScene screen) { tabsLeft->erase(screen.key()); }
void AnyChoice::restore(UIScene screen, uint64_t left) {
  const auto kept = tabsLeft->extract(left);
  if (!kept) return;
  const auto its = of(screen);
  const auto& tabs = kept.mapped();
  for (size_t i = 0; i < std::min(its.size(), tabs.size()); ++i) {
    const auto& [first, tab] = tabs[i];
    if (tab.number && (!first || first == its[i]->first_)) guarded([&] { its[i]->chooseAgain(tab); });
  }
}
