#pragma once
#include <string>

#include "core/Function.h"
#include "schema/Host.h"
#include "shared/growth/Growth/Cost.h"

namespace layer {

// What a card does that lifts something to a level and a star at once. What its steps would have cost comes
// back: what was spent on them already, or the card's worth when it lifts nothing.
struct CardEffect {
  bool raisesLevel = false, raisesStar = false;
  bool returnsStars = false;  // of a star that it raises
  std::string text = {};
  List<ItemCellData> returned = {};
};

// What such a card is for: how far it has come, and what its steps cost.
struct CardTarget {
  struct Band {  // between two breaks
    int64_t breakLevel = 0, maxLevel = 0;
    Rows costs = {};
  };
  int64_t level = 1, exp = 0, breakLevel = 0, stars = 0;
  Function<int64_t(int64_t level)> expOf = {};  // 0 past the last level; without it only stars rise
  Function<int64_t(int64_t itemId)> expIn = {};
  std::vector<Band> bands = {};
  Function<Rows(int64_t star)> costOf = {};
  Rows worth = {};  // of one without any stars
};
CardEffect effectOf(const CardTarget& target, const ItemRow& card);

}  // namespace layer
