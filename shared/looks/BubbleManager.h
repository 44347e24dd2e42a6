#pragma once
#include "shared/looks/DressCollection.h"

// The bubbles of the chat.
namespace layer::BubbleManager {

inline constexpr Gate gate{.functionId = 221, .switchId = 82};
extern DressCollection bubbles;

}  // namespace layer::BubbleManager
