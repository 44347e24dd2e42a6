#pragma once
#include "features/looks/DressCollection.h"

// The frames around heads.
namespace HeadFrameManager {

extern DressCollection frames;

}  // namespace HeadFrameManager
