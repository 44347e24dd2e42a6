#pragma once
#include <cstdint>

#include "core/notBuilt.h"

namespace WingManager {

inline bool ReturnIsHaveTheWingById(int64_t /*id*/) { return notBuilt(); }

}  // namespace WingManager
