#pragma once
#include "shared/gains/Gains.h"

namespace layer {

// What a run of a dungeon gave. A RunEndPanel shows it.
struct RunEnd {
  Gains gains = {};
  double times = 1;  // 2: it gave twice as much as usual
};

}  // namespace layer
