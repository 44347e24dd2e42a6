#pragma once
#include "shared/growth/Growth/Cost.h"

namespace layer {

// To what else it costs: an item that is named twice has to be there for both.
void addCost(List<Cost>& costs, const Cost& cost);

}  // namespace layer
