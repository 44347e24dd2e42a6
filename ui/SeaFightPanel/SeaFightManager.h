#pragma once
#include "core/notBuilt.h"

namespace SeaFightManager {

inline bool IsLock() { return notBuilt(); }

}  // namespace SeaFightManager
