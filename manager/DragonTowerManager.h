#pragma once
#include <cstdint>

#include "core/notBuilt.h"
#include "host/Callback.h"

namespace DragonTowerManager {

inline void OpenDragonTowerPanel(Callback<> /*back*/ = {}) { notBuilt(); }

// The floor to fight next: its dungeon, and its number from 1.
inline int64_t GetDragonTowerID() { return notBuilt(); }
inline int64_t GetCurrentDungeonIndex() { return notBuilt(); }

}  // namespace DragonTowerManager
