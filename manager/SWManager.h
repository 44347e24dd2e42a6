#pragma once
#include <cstdint>

#include "core/notBuilt.h"

// Divine seats.
namespace SWManager {

inline int64_t selfGodId() { return notBuilt(); }  // the player's kind of god, 0 for none

}  // namespace SWManager
