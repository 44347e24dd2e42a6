#pragma once
#include "shared/looks/DressCollection.h"

// The bubbles of lines for all.
namespace TrumpetBubbleManager {

inline constexpr Gate gate{.functionId = 222, .switchId = 83};
extern DressCollection trumpets;

}  // namespace TrumpetBubbleManager
