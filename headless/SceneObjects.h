#pragma once
#include <map>

#include "host/SceneObjects.h"

namespace headless {

std::map<int64_t, LocalPlayer::Place>& sceneObjects();  // by their ids

}  // namespace headless
