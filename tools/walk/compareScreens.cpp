/*
 * Splits the text of all screens into lists of widgets by screen name, and reports the first place
 * where two such looks differ. compare() goes through the earlier screens first, for one that is
 * gone or changed, and only then looks for new ones. tellDifference() makes a finding of the
 * result, with wayHere in front of it.
 */
#include "tools/walk/compareScreens.h"

#include <map>

#include "core/textAndNumbers.h"
#include "headless/ObservedChanges.h"
#include "headless/Overlap.h"
#include "headless/PlayerView.h"
#include "headless/Screens.h"
#include "screens/PanelScript.h"
#include "tools/walk/Copy.h"

namespace layer::walk {

std::string lastingText(std::string text) {
  for (size_t at; (at = text.find(" (!)")) != text.npos;) text.erase(at, 4);
  return headless::withoutClocks(text);
}

void redrawAll() {
  for (const auto& screen : headless::openScreens())
    if (auto panel = dynamic_cast<PanelScript*>(screen.scene.script()); panel && screen.shown)
      panel->redraw();
}

std::optional<Difference> compare(const std::string& one, const std::string& other, bool isBeside) {
  auto screens = [=](const std::string& look) {
    std::map<std::string, std::vector<std::string>> all;  // what stands on each
    for (auto screen : headless::screensIn(look)) {
      const std::string name(headless::nameOf(screen));
      if (headless::standsBesideMap(name) != isBeside || name.starts_with("NullPanel"))
        continue;  // a part of another one
      // Screens of the same name add to one list. One without widgets still gets its entry, so
      // that it can count as gone or new.
      auto& widgets = all[name];
      for (auto widget : split(screen.substr(name.size()), "  "))
        if (!trimmed(widget).empty()) widgets.emplace_back(trimmed(lastingText(std::string(widget))));
    }
    return all;
  };
  const auto first = screens(one), second = screens(other);
  for (const auto& [name, was] : first) {
    const auto same = second.find(name);
    if (same == second.end()) return Difference{name, "gone"};
    // Stops at the end of the shorter list, so either side may have run out. The missing widget is
    // then shown as empty: {"A", "B"} against {"A"} gives "B -> ".
    const auto [a, b] = std::ranges::mismatch(was, same->second);
    if (a == was.end() && b == same->second.end()) continue;
    return Difference{name, str(a == was.end() ? "" : *a, " -> ", b == same->second.end() ? "" : *b)};
  }
  for (const auto& [name, widgets] : second)
    if (!first.contains(name)) return Difference{name, "new"};
  return {};
}
void tellDifference(std::string_view kind, const std::string& one, const std::string& other) {
  if (const auto difference = compare(one, other))
    tellFinding(kind, difference->screen, str(wayHere, ": ", difference->how));
}

}  // namespace layer::walk
