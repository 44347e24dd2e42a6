#pragma once
#include "features/looks/DressCollection.h"

// The bubbles of the chat.
namespace BubbleManager {

extern DressCollection bubbles;

}  // namespace BubbleManager
