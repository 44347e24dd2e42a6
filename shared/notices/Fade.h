#pragma once

namespace layer {

// A line that stands for a while, then fades within half a second.
struct Fade {
  double holds;  // seconds until it fades
  double age = 0, alpha = 1;

  bool step(double dt) {  // false once it is gone
    age += dt;
    if (double over = age - holds; over > 0) alpha = over <= alpha ? alpha - over / 2 : 0;
    return alpha > 0 && age <= holds + 0.5;
  }
};

}  // namespace layer
