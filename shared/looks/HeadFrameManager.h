#pragma once
#include "shared/looks/DressCollection.h"

// The frames around the players' heads.
namespace layer::HeadFrameManager {

inline constexpr Gate gate{.functionId = 209, .switchId = 78};
extern DressCollection frames;

}  // namespace layer::HeadFrameManager
