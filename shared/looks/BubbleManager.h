#pragma once
#include "shared/looks/DressCollection.h"

// The bubbles around what players say in the chat.
namespace layer::BubbleManager {

inline constexpr Gate gate{.functionId = 221, .switchId = 82};
extern DressCollection bubbles;

}  // namespace layer::BubbleManager
