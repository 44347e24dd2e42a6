#pragma once
#include <cstdint>
#include <optional>

#include "host/Walking.h"

namespace GameSceneManager {

// Where a thing of the loaded map stands, such as a gate or a statue; nothing when it isn't there.
std::optional<LocalPlayer::Place> FindSceneObject(int64_t id);

}  // namespace GameSceneManager
