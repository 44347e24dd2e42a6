#pragma once
#include "features/looks/DressCollection.h"

// The bubbles of lines for all.
namespace TrumpetBubbleManager {

extern DressCollection trumpets;

}  // namespace TrumpetBubbleManager
