#pragma once
#include "manager/DressCollection.h"

// The frames around heads.
namespace HeadFrameManager {

extern DressCollection frames;

}  // namespace HeadFrameManager
