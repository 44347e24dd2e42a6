#pragma once
#include <string>

#include "shared/growth/Growth/Cost.h"

namespace layer {

// An item that gives experience.
struct Food {
  int64_t item = 0, exp = 0;
};
struct Meal {
  List<Cost> items = {};
  int64_t exp = 0;  // the experience that they give together
};

// The next step of anything that grows. Red dots, pages, buttons and AutoRaise all work with it.
struct Raise {
  int64_t level = 0, most = 0;
  bool allowed = false;  // all conditions are met, apart from the costs
  List<Cost> costs = {};
  int64_t exp = 0, fullExp = 0;  // the experience within this level, and how much it takes
  List<Food> food = {};          // the items that give such experience
  bool eatsInTurn = false;       // eats them in this order, even if a later one would be enough alone
  std::string why = {};          // why it isn't allowed, for a player who presses the button

  bool isFull() const { return level >= most; }
  bool can() const;       // for red dots: the player can pay for the whole step
  bool canStart() const;  // for buttons: they can pay the costs, and feed at least some experience
  // The food to eat next: no more than fills the level. `bought`: an item that was just bought, and how many
  // the player has by now, though the bag's news may still be on its way.
  Meal meal(const Cost& bought = {}) const;
};

}  // namespace layer
