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
  int64_t exp = 0;  // what they give
};

// The next step of anything that grows. Its red dot, its page, its button and its repetition all ask this.
struct Raise {
  int64_t level = 0, most = 0;
  bool allowed = false;  // all that it asks for is there, whatever it costs
  List<Cost> costs = {};
  int64_t exp = 0, fullExp = 0;  // within the level
  List<Food> food = {};          // the items that give such experience
  bool eatsInTurn = false;       // the first of them, though a big one after it would do alone
  std::string why = {};          // what holds it back, for a player who asks for it all the same

  bool isFull() const { return level >= most; }
  bool can() const;       // as a red dot says: the player can pay for all of it
  bool canStart() const;  // as a button says: some of the experience is enough
  // What to feed: no more than fills the level. Of what was bought the player has so many, though the bag's news may
  // still be on its way.
  Meal meal(const Cost& bought = {}) const;
};

}  // namespace layer
