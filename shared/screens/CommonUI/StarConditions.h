#pragma once
#include <cstdint>

#include "host/Node.h"

// Rows that tell how the stars of a dungeon are won: the first for clearing it, then one for each of its
// conditions.
namespace CommonUI {

struct StarCondition {
  int64_t index = 0;  // 0: clearing it
  int64_t dungeonId = 0;
  bool met = false;
  int64_t stars = 1;
};
enum class StarColours { onDark, onPaper, onPlain };
Node Havo_AddItems_Main(Node parent, const StarCondition& condition, StarColours colours = {});
Node Havo_AddItems(Node parent, const StarCondition& condition, bool greenWhenMet = false);  // names more

}  // namespace CommonUI
