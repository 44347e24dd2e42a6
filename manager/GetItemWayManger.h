#pragma once
#include <cstdint>

#include "core/notBuilt.h"
#include "host/Callback.h"

namespace GetItemWayManger {

// Where an item can be got. Leave closes the caller's screen before the player goes there, and back opens it
// again.
inline void show(int64_t /*itemId*/, Callback<> /*leave*/ = {}, Callback<> /*back*/ = {}) { notBuilt(); }

}  // namespace GetItemWayManger
