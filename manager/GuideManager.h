#pragma once
#include <cstdint>

#include "core/notBuilt.h"

// Which functions of the game are open to the player.
namespace GuideManager {

inline bool IsLock(int64_t /*functionId*/) { return notBuilt(); }
inline void FinishiCur() { notBuilt(); }

}  // namespace GuideManager
