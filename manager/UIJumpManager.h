#pragma once
#include <cstdint>

#include "core/notBuilt.h"
#include "host/Callback.h"

// Sends the player to another screen: leave closes the screen they come from, back opens it again.
namespace UIJumpManager {

inline void Jump(int64_t /*jumpId*/, Callback<> /*leave*/ = {}, Callback<> /*back*/ = {}) { notBuilt(); }

}  // namespace UIJumpManager
