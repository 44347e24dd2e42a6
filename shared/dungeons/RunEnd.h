#pragma once
#include "shared/gains/Gains.h"

namespace layer {

// What a run of a dungeon gave, as a RunEndPanel shows it.
struct RunEnd {
  Gains gains = {};
  double times = 1;  // how many times as much it was
};

}  // namespace layer
