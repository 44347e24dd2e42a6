#pragma once
#include <set>
#include <string>
#include <vector>

#include "app/Commands.h"
#include "tools/walk/buttonsAndScreens.h"
#include "tools/walk/prices.h"

// Questions that are agreed to once the world has changed.
namespace layer::walk {

// What the player has pressed, and what showed before.
struct EarlierPress {
  explicit EarlierPress(Button pressed) : button(std::move(pressed)) {}

  Button button;
  std::string caption = menuCaption(button);
  std::set<std::string> screens = shownScreens();
};

// The player agrees to a question, opens it once more ahead of the answer, lets that come, and agrees again. That is
// a fault, "question", if it spends something though what opened the question would ask something else by now.
void agreeTwice(Commands& game, const std::vector<EarlierPress>& before, const Button& agree);
// All prices rise while the question stands, and the player agrees to it. That is a fault, "price", if it still spends
// something though whoever comes the whole way anew is asked something else by now, or nothing.
void agreeToOldPrice(
    Commands& game, Prices& prices, const std::vector<EarlierPress>& before, const Button& agree);

}  // namespace layer::walk
