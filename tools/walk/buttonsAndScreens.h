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
// What a press may change: the one that is chosen among several stays chosen.
bool isChosen(const Button& button);
// A row of a list that is marked as the chosen one: pressed again, it rightly does nothing.
bool isMarked(const Button& button);
bool isChoice(const Button& button);  // one of several that can be chosen
// The buttons of the main menu move, so they are known by what is written on them. Nothing: it's none of them.
std::string menuCaption(const Button& button);
bool isOnMenu(std::string_view caption);  // whatever lies over the menu
std::set<std::string> shownScreens();
std::string textOf(std::string_view screen);  // all that stands on it, but for clocks
std::set<std::string> screens();              // but for what stands beside them

// Rows of a list count as one: "BagPanel/Grid/#".
std::string withoutRowNumbers(std::string_view path);

}  // namespace layer::walk
