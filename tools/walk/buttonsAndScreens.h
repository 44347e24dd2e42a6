#pragma once
#include <set>
#include <string>
#include <string_view>

#include "core/str.h"

// What the player sees and can press.
namespace layer::walk {

struct Button {
  std::string screen, path;
  std::string name() const { return str(screen, '/', path); }
  auto operator<=>(const Button&) const = default;
};

std::set<Button> buttons();
// Whether it is the chosen one of several toggles: pressed again, it stays chosen.
bool isChosen(const Button& button);
// Whether it stands in the chosen row of a list: pressed again, it rightly does nothing.
bool isMarked(const Button& button);
bool isChoice(const Button& button);  // one of several toggles or rows
// The text of a button of the main menu. It names the button, as its place changes. Empty for other buttons.
std::string menuCaption(const Button& button);
bool isOnMenu(std::string_view caption);  // also if other screens cover the menu
std::set<std::string> shownScreens();
std::string textOf(std::string_view screen);  // without the time that clocks show
std::set<std::string> screens();              // the screens that show, but for the menu and the like

// A path in which all rows of a list have the same name: "BagPanel/Grid/#".
std::string withoutRowNumbers(std::string_view path);

}  // namespace layer::walk
