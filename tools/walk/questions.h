#pragma once
#include <set>
#include <string>
#include <vector>

#include "app/Commands.h"
#include "tools/walk/buttonsAndScreens.h"
#include "tools/walk/prices.h"

// Tests questions to which the player agrees after something has changed.
namespace layer::walk {

// A press on the way here, with the screens that showed before it.
struct EarlierPress {
  explicit EarlierPress(Button pressed) : button(std::move(pressed)) {}

  Button button;
  std::string caption = menuCaption(button);
  std::set<std::string> screens = shownScreens();
};

// The player agrees to a question, opens it again before the answer comes, and agrees once more after it. It
// is a fault, "question", if that spends something though the question would read otherwise when opened now.
void agreeTwice(Commands& game, const std::vector<EarlierPress>& before, const Button& agree);
// All prices rise while a question shows, and the player agrees to it. It is a fault, "price", if that still
// spends something though whoever takes the same way anew would read another question, or none.
void agreeToOldPrice(
    Commands& game, Prices& prices, const std::vector<EarlierPress>& before, const Button& agree);

}  // namespace layer::walk
