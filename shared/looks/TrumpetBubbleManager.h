#pragma once
#include "shared/looks/DressCollection.h"

// The bubbles around what players say over the loudspeaker.
namespace layer::TrumpetBubbleManager {

inline constexpr Gate gate{.functionId = 222, .switchId = 83};
extern DressCollection trumpets;

}  // namespace layer::TrumpetBubbleManager
