#pragma once
#include "core/notBuilt.h"

// The assistant, which plays for the player.
namespace AiFridayMgr {

inline bool IsHosted() { return notBuilt(); }       // it plays right now
inline bool IsOneKeySweep() { return notBuilt(); }  // it sweeps one dungeon after the other
inline bool IsRunning() { return notBuilt(); }      // its screen shows what it gains

}  // namespace AiFridayMgr
