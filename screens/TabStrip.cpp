#include "screens/TabStrip.h"

#include <algorithm>
#include <map>
#include <vector>

#include "core/ModuleState.h"
#include "core/guarded.h"

namespace {

std::vector<TabStrip*> all;
MapState<std::map<uint64_t, std::vector<TabStrip::Known>>> tabsLeft;  // of each screen, by its strips

}  // namespace

TabStrip::TabStrip() { all.push_back(this); }
TabStrip::~TabStrip() { std::erase(all, this); }

std::vector<TabStrip*> TabStrip::of(UIScene screen) {
  std::vector<TabStrip*> its;
  std::ranges::copy_if(all, std::back_inserter(its), [=](const TabStrip* one) {
    Node node = one->strip();
    while (node && node != screen) node = node.parent();
    return bool(node);
  });
  return its;
}

void TabStrip::leaves(UIScene screen) {
  std::vector<Known> tabs;
  for (const TabStrip* one : of(screen)) tabs.push_back(one->tabOn());
  if (!tabs.empty()) (*tabsLeft)[screen.key()] = std::move(tabs);
}
void TabStrip::isBack(UIScene screen) { tabsLeft->erase(screen.key()); }
void TabStrip::comesBack(UIScene screen, uint64_t left) {
  const auto kept = tabsLeft->extract(left);
  if (!kept) return;
  const auto its = of(screen);
  const auto& tabs = kept.mapped();
  for (size_t i = 0; i < std::min(its.size(), tabs.size()); ++i)
    if (tabs[i].number) guarded([&] { its[i]->turnOn(tabs[i]); });
}
