#pragma once
#include "shared/growth/Growth/Cost.h"

namespace layer {

// Adds a cost to others. If the same item is already among them, their counts are added up.
void addCost(List<Cost>& costs, const Cost& cost);

}  // namespace layer
