#pragma once
#include <cstdint>

#include "core/notBuilt.h"

// Which functions of the game are open to the player.
namespace GuideManager {

inline bool IsLock(int64_t /*functionId*/) { return notBuilt(); }
inline bool ShowLocked(int64_t /*functionId*/) { return notBuilt(); }  // tells the player when it is
inline void FinishiCur() { notBuilt(); }

}  // namespace GuideManager
