/*
 * A single inline call whose whole body is notBuilt().
 */
#pragma once
#include "core/notBuilt.h"

namespace RotaryManager {

inline void RequestLookRoulette() { notBuilt(); }

}  // namespace RotaryManager
