#pragma once
#include "shared/looks/DressCollection.h"

// The bubbles of lines for all.
namespace layer::TrumpetBubbleManager {

inline constexpr Gate gate{.functionId = 222, .switchId = 83};
extern DressCollection trumpets;

}  // namespace layer::TrumpetBubbleManager
