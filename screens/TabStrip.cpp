/*
 * Remembers for a screen that is left which tabs its strips had on, and turns these on again in
 * the screen that opens in its place. opens() notes the tab a strip starts with, leaves() stores
 * it beside the current one, and comesBack() uses the record up, or isBack() drops it.
 */
#include "screens/TabStrip.h"

#include <algorithm>
#include <map>
#include <vector>

#include "core/ModuleState.h"
#include "core/guarded.h"

namespace {

std::vector<TabStrip*> all;
struct Left {
  int64_t first;
  TabStrip::Known tab;
};
MapState<std::map<uint64_t, std::vector<Left>>> tabsLeft;  // of each screen, by its strips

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

void TabStrip::opens(UIScene screen, const Function<void()>& show) {
  std::map<const TabStrip*, int64_t> before;
  for (const TabStrip* one : of(screen)) before[one] = one->tabOn().number;
  show();
  for (TabStrip* one : of(screen))  // where the player had turned it before it hid, the screen hasn't chosen
    if (const int64_t tab = one->tabOn().number; !one->first_ || before[one] != tab) one->first_ = tab;
}
void TabStrip::leaves(UIScene screen) {
  std::vector<Left> tabs;
  for (const TabStrip* one : of(screen)) tabs.push_back({one->first_, one->tabOn()});
  if (!tabs.empty()) (*tabsLeft)[screen.key()] = std::move(tabs);
}
void TabStrip::isBack(UIScene screen) { tabsLeft->erase(screen.key()); }
void TabStrip::comesBack(UIScene screen, uint64_t left) {
  const auto kept = tabsLeft->extract(left);
  if (!kept) return;
  const auto its = of(screen);
  const auto& tabs = kept.mapped();
  // Strips are matched by the order of their construction; surplus ones on either side are left
  // out.
  for (size_t i = 0; i < std::min(its.size(), tabs.size()); ++i) {
    const auto& [first, tab] = tabs[i];
    // Left on 3 after opening on 1: a screen that opens on 1 again turns to 3, one that opens on 2
    // stays there.
    if (tab.number && (!first || first == its[i]->first_)) guarded([&] { its[i]->turnOn(tab); });
  }
}
