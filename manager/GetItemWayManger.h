#pragma once
#include <cstdint>

#include "core/notBuilt.h"
#include "host/Callback.h"

namespace GetItemWayManger {

// Where an item can be got. Leave closes the caller's screen before the player goes there, and back opens it
// again.
inline void show(int64_t /*itemId*/, Callback<> /*leave*/ = {}, Callback<> /*back*/ = {}) { notBuilt(); }

// The player has so many of it; otherwise shows where to get them.
inline bool CheckItem(int64_t /*itemId*/, int64_t /*count*/, Callback<> /*leave*/ = {},
                      Callback<> /*back*/ = {}) {
  return notBuilt();
}

// What the player is looking for: the screen that a way leads to opens on it. Whoever jumps without showing
// the ways sets it just before.
inline int64_t itemID() { return notBuilt(); }
inline void setItemID(int64_t /*itemId*/) { notBuilt(); }

}  // namespace GetItemWayManger
