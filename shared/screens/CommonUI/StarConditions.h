#pragma once
#include <cstdint>

#include "host/Node.h"

namespace layer::CommonUI {

// A row that tells how a star of a dungeon is won: the first for clearing it, then one for each of its
// conditions.
struct StarCondition {
  int64_t index = 0;  // 0: clearing it
  int64_t dungeonId = 0;
  bool met = false;
  int64_t stars = 1;
};
Node addMainStarCondition(Node parent, const StarCondition& condition);

// The same with the names of what it is about, and its colour in its text.
enum class MetColour { white = 1, green };
Node addStarCondition(Node parent, const StarCondition& condition, MetColour colour = MetColour::white);

}  // namespace layer::CommonUI
