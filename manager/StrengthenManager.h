#pragma once
#include <cstdint>

#include "core/notBuilt.h"

// The hints at what would make the player stronger.
namespace StrengthenManager {

inline void CheckShowPushBtn(int64_t /*kind*/) { notBuilt(); }
inline void SetShowArrow() { notBuilt(); }  // on each new map

}  // namespace StrengthenManager
