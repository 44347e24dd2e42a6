#pragma once
#include "host/Node.h"

namespace layer {

// The speech bubble of a line in the chat. It is as large as its text needs, and the row as large as the
// bubble.
struct Bubble {
  // Whose line it is. Own lines stand at the right, even if their text is short, those of others at the left.
  // What the game says takes the whole width.
  enum Side { others, own, ofGame } side = others;
  Size least = {};                                  // the smallest size of the text
  double top = 0, right = 0, bottom = 0, left = 0;  // between the text and the bubble's edge
};
void layOutLine(Node row, const Bubble& bubble);

}  // namespace layer
