#pragma once
#include "manager/DressCollection.h"

// The bubbles of lines for all.
namespace TrumpetBubbleManager {

extern DressCollection trumpets;

}  // namespace TrumpetBubbleManager
