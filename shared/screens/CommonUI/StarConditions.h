#pragma once
#include <cstdint>

#include "host/Node.h"

namespace layer::CommonUI {

// How a star of a dungeon is won: the first by clearing it, each further one by one of its conditions.
struct StarCondition {
  int64_t index = 0;  // 0: clearing it
  int64_t dungeonId = 0;
  bool met = false;
  int64_t stars = 1;
};
Node addMainStarCondition(Node parent, const StarCondition& condition);

// The same, but the text also names the monster or the device that the condition is about.
enum class MetColour { white = 1, green };
Node addStarCondition(Node parent, const StarCondition& condition, MetColour colour = MetColour::white);

}  // namespace layer::CommonUI
