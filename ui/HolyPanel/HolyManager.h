#pragma once
#include <cstdint>

#include "core/notBuilt.h"

namespace HolyManager {

inline bool GetTargetHolyActive(int64_t /*id*/) { return notBuilt(); }

}  // namespace HolyManager
