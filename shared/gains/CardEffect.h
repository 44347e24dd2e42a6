#pragma once
#include <string>

#include "core/Function.h"
#include "schema/Host.h"
#include "shared/growth/Growth/Cost.h"

namespace layer {

// Some cards lift a pet, a mount and the like to a certain level and star at once. CardEffect tells what the
// player gets from using one: the target rises, and items come back for the steps that they had already paid.
// If the target is above all that already, the items are what the card is worth.
struct CardEffect {
  bool raisesLevel = false, raisesStar = false;
  bool returnsStars = false;  // the star rises, and items come back for earlier ones
  std::string text = {};      // tells the player all this
  List<ItemCellData> returned = {};
};

// The target of such a card: how far it has grown, and what its steps cost.
struct CardTarget {
  struct Band {  // the levels between two breakthroughs
    int64_t breakLevel = 0, maxLevel = 0;
    Rows costs = {};  // of the breakthrough before it
  };
  int64_t level = 1, exp = 0, breakLevel = 0, stars = 0;
  // The experience that a level takes; 0 past the last level. Empty: it has no levels, only stars.
  Function<int64_t(int64_t level)> expOf = {};
  Function<int64_t(int64_t itemId)> expIn = {};  // the experience that an item gives
  std::vector<Band> bands = {};
  Function<Rows(int64_t star)> costOf = {};
  Rows worth = {};  // the items that it is worth without any stars
};
CardEffect effectOf(const CardTarget& target, const ItemRow& card);

}  // namespace layer
