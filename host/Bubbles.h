#pragma once
#include "host/Node.h"

namespace layer {

// How a line of the chat lies in its row. The bubble fits its text, and the row fits the bubble.
struct Bubble {
  // Whose line it is: own ones stand at the right, with a short text there as well, others at the left, and what the
  // game says takes the whole width.
  enum Side { others, own, ofGame } side = others;
  Size least = {};                                  // of the text
  double top = 0, right = 0, bottom = 0, left = 0;  // between the text and the bubble's edge
};
void layOutLine(Node row, const Bubble& bubble);

}  // namespace layer
