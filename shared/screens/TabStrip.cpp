/*
 * Keeps a row of toggles in step with the tabs behind them: which ones show, which one is on, and
 * their pages, red dots and decorations. The toggles themselves hold the state, as currentTab()
 * looks for one that is both active and on. Tabs are added first, and switchTo() then picks one.
 * Each drawing refreshes the locks and moves away from a tab that has become hidden.
 */
#include "shared/screens/TabStrip.h"

#include "core/lookUp.h"
#include "shared/guides/GuideManager.h"

namespace layer {

Controls TabStrip::controls() {
  const Trait strip{.draw = [this](Node) { draw(); }};
  // The first tab decides for the whole strip whether the templates are looked for.
  if (!tabs_.empty() && !tabs_[0].tab.node.empty()) return {{"", strip}};  // it has no templates
  return {{"btn1", hidden()}, {"btn2", hidden()}, {"", strip}};
}

void TabStrip::draw() {
  // Locks come first, because leaveClosedTab() judges by which toggles are active.
  refreshLocks();
  leaveClosedTab();
  checkRed();
  for (const Entry& entry : tabs_) entry.tab.decorate(entry.toggle);
}
bool TabStrip::isOutdated() const {
  return std::ranges::any_of(tabs_, [](const Entry& entry) {
    // A lock that opens or closes makes the toggle differ from isOpen(), which calls for a new
    // drawing.
    return entry.dot.isOutdated() || entry.toggle.isActiveSelf() != entry.isOpen();
  });
}
bool TabStrip::Entry::isOpen() const {
  if (tab.shows) return guarded(tab.shows);
  // A tab without any condition answers with its present state, so it never counts as outdated for
  // its lock.
  return tab.functionId ? !GuideManager::isLocked(tab.functionId) : toggle.isActiveSelf();
}

const TabStrip::Entry* TabStrip::entry(int64_t number) const {
  return number >= 1 && number <= std::ssize(tabs_) ? &tabs_[number - 1] : nullptr;
}

void TabStrip::addTab(Tab tab) {
  // The new tab isn't in tabs_ yet, so the first one gets 0 + 1, "btn_1".
  Node toggle = tab.node.empty() ? childNamed(root(), root().child("btn2"), str("btn_", tabs_.size() + 1))
                                 : root().child(tab.node);
  toggle.setActive(true);
  toggle.setToggleGroup(root());
  toggle.child("Text").setText(tab.name);
  if (tab.page) {
    tab.page->turnOn(false);
    // Wraps the tab's own callback so that the page is switched before it runs. Both are captured
    // as copies, since `turned` itself is being replaced here.
    tab.turned = [page = tab.page, then = tab.turned](bool on) {
      page->turnOn(on);
      then(on);
    };
  }
  toggle.onToggle(tab.turned);
  // `decorate` is copied because the tab is moved into tabs_ below.
  toggle.onToggle([this, toggle, decorate = tab.decorate](bool on) {
    decorate(toggle);
    if (on && !list_.empty()) screen_.child(list_).scrollTo(0);
  });
  RedDot dot{toggle, tab.redPoint};
  tabs_.push_back({std::move(tab), toggle, std::move(dot)});
}

void TabStrip::clear() {
  // tabs_ is empty before the loop starts, and the listeners go before the toggles are turned off,
  // so no tab hears of it.
  for (const Entry& entry : std::exchange(tabs_, {})) {
    entry.toggle.clearToggleListeners();
    entry.toggle.setOn(false);
    entry.toggle.setActive(false);
  }
}

void TabStrip::switchTo(int64_t number) {
  refreshLocks();
  const Entry* chosen = entry(number);
  if (!chosen && currentTab()) return;
  if (!chosen || !chosen->toggle.isActiveSelf()) {
    // A hidden choice gives way to the first tab that shows: if 1 and 2 of three are locked,
    // switchTo(2) turns on 3. If none shows, the hidden choice stays chosen.
    auto first = std::ranges::find_if(tabs_, [](const Entry& other) { return other.toggle.isActiveSelf(); });
    if (first != tabs_.end()) chosen = &*first;
  }
  if (!chosen) return;
  // A toggle that is already on has no change to report, so `turned` is called directly. The
  // listener that decorates and scrolls isn't part of that call.
  if (chosen->toggle.isOn()) chosen->tab.turned(true);
  else chosen->toggle.setOn(true);
}

// If the tab that is on has been locked, turns on the first open one.
void TabStrip::leaveClosedTab() {
  if (currentTab()) return;
  // currentTab() is 0 here, so a toggle that is still on must be hidden. Its own number is passed
  // on, and switchTo() replaces it with the first open tab.
  const auto closed = std::ranges::find_if(tabs_, [](const Entry& tab) { return tab.toggle.isOn(); });
  const bool isAnyOpen =
      std::ranges::any_of(tabs_, [](const Entry& tab) { return tab.toggle.isActiveSelf(); });
  if (closed != tabs_.end() && isAnyOpen) switchTo(closed - tabs_.begin() + 1);
}

AnyChoice::ChosenEntry TabStrip::chosenNow() const {
  const Entry* on = isShown() ? entry(currentTab()) : nullptr;
  return on ? ChosenEntry{currentTab(), on->tab.name} : ChosenEntry();
}
void TabStrip::chooseAgain(const ChosenEntry& tab) {
  if (!isShown()) return;
  auto isIt = [&](const Entry& candidate) { return candidate.tab.name == tab.name; };
  // The number is trusted only if the name matches. If "Goods" was tab 2 and is now tab 3, the
  // search by name finds it.
  const Entry* same = entry(tab.number);
  if (!same || !isIt(*same)) same = lookUpIf(tabs_, isIt);
  if (same && same->toggle.isActiveSelf() && !same->toggle.isOn()) switchTo(same - tabs_.data() + 1);
}

void TabStrip::turnAllOff() {
  // Goes through a copy, as the listeners that setOn() runs may add or clear tabs.
  for (const Entry& entry : std::vector(tabs_)) entry.toggle.setOn(false);
}

int64_t TabStrip::currentTab() const {
  auto on = std::ranges::find_if(
      tabs_, [](const Entry& entry) { return entry.toggle.isActiveSelf() && entry.toggle.isOn(); });
  // Turns the position, from 0, into a number from 1, which leaves 0 free for none.
  return on == tabs_.end() ? 0 : on - tabs_.begin() + 1;
}

Node TabStrip::nodeOf(int64_t number) const {
  const Entry* found = entry(number);
  return found ? found->toggle : Node();
}

void TabStrip::refreshLocks() {
  // Tabs without a condition keep the state that addTab() gave them.
  for (const Entry& entry : tabs_)
    if (entry.tab.functionId || entry.tab.shows) entry.toggle.setActive(entry.isOpen());
}

void TabStrip::checkRed() {
  for (Entry& entry : tabs_)
    if (entry.tab.redPoint) guarded([&] { entry.dot.draw(); });
}

}  // namespace layer
