/*
 * Answers what the player sees and can press by asking the headless host anew on each call. A
 * button is only a screen name and a path, so the functions that take one look up its live node
 * first, and answer false or empty when that has gone. buttons() gathers the pressable paths of
 * shown screens with nothing above them, and drops those that isChosen() accepts. The row
 * functions rest on markOf(), which finds the node whose visibility tells whether a row is chosen.
 */
#include "tools/walk/buttonsAndScreens.h"

#include "core/textAndNumbers.h"
#include "headless/ObservedChanges.h"
#include "headless/Overlap.h"
#include "headless/PlayerView.h"
#include "headless/Screens.h"

namespace layer::walk {

// The group matters: a toggle that is on but belongs to none still counts as a button to press.
bool isChosen(const Button& button) {
  const UIScene scene = ScriptCallHost::OnlyFindActiveUIScene(button.screen);
  const Node node = scene ? headless::find(scene, button.path) : Node();
  if (!node) return false;
  const auto& toggle = headless::widget(node).toggle;
  return toggle && toggle->on && toggle->group;
}

static bool isMenu(std::string_view screen) {
  return screen == "NewMainMenuPanel" || screen == "MainMenuPanelDy";
}
std::string menuCaption(const Button& button) {
  if (!isMenu(button.screen)) return {};
  const UIScene scene = ScriptCallHost::OnlyFindActiveUIScene(button.screen);
  const Node node = scene ? headless::find(scene, button.path) : Node();
  return node && node.hasChild("Icon") ? node.child("Text").text() : "";
}

bool isOnMenu(std::string_view caption) {
  for (const auto& screen : headless::openScreens()) {
    if (!screen.shown || !isMenu(screen.name)) continue;
    for (auto& path : headless::pressablePaths(screen.name))
      if (menuCaption({screen.name, std::move(path)}) == caption) return true;
  }
  return false;
}

// What marks a row of a list as the chosen one, whether it shows or not.
static Node markOf(const Button& button) {
  const UIScene scene = ScriptCallHost::OnlyFindActiveUIScene(button.screen);
  // Climbs from the button towards the screen, one part of the path at a time: "Grid/12/Btn", then
  // "Grid/12". The button may lie deep in its row, while the mark hangs on the row itself.
  for (std::string path = button.path; scene; path.resize(path.rfind('/'))) {
    const Node node = headless::find(scene, path);
    for (auto mark : {"Chosen", "Selected"})
      if (node.hasChild(mark)) return node.child(mark);
    // A part of digits only is the row, and the climb ends there, so that a mark further out isn't
    // taken for this row's. In "Grid/12" the last character that is no digit is also the last
    // slash. A path without a slash has to end the loop too, as resize(npos) would throw.
    const bool isRow = path.find_last_not_of("0123456789") == path.rfind('/');
    if (isRow || !contains(path, '/')) return {};
  }
  return {};
}
bool isMarked(const Button& button) {
  const Node mark = markOf(button);
  return mark && headless::widget(mark).visible();
}
// Unlike isMarked(), this needs the mark only to exist, so it also holds for rows that aren't
// chosen now.
bool isChoice(const Button& button) {
  const UIScene scene = ScriptCallHost::OnlyFindActiveUIScene(button.screen);
  const Node node = scene ? headless::find(scene, button.path) : Node();
  return node && (markOf(button) || (headless::widget(node).toggle && headless::widget(node).toggle->group));
}

std::set<Button> buttons() {
  std::set<Button> all;
  for (const auto& screen : headless::openScreens()) {
    if (!screen.shown || !headless::screenAbove(screen.scene).empty()) continue;
    for (auto& path : headless::pressablePaths(screen.name))
      if (Button button{screen.name, std::move(path)}; !isChosen(button)) all.insert(std::move(button));
  }
  return all;
}

std::set<std::string> shownScreens() {
  std::set<std::string> names;
  for (const auto& screen : headless::openScreens())
    if (screen.shown) names.insert(screen.name);
  return names;
}

std::string textOf(std::string_view screen) {
  return headless::withoutClocks(headless::screenIn(headless::show(), screen));
}
std::set<std::string> screens() {
  auto all = shownScreens();
  std::erase_if(all, [](const auto& name) { return headless::standsBesideMap(name); });
  return all;
}

std::string withoutRowNumbers(std::string_view path) {
  std::string all;
  // Only a part made wholly of digits is replaced: "Grid/12/Btn_3" becomes "Grid/#/Btn_3".
  for (auto part : split(path, "/"))
    all += str(all.empty() ? "" : "/", part.find_first_not_of("0123456789") == part.npos ? "#" : part);
  return all;
}

}  // namespace layer::walk
