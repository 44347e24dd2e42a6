#pragma once
#include <cstdint>

#include "core/notBuilt.h"

namespace FBManager {

inline bool IsMainCity() { return notBuilt(); }
inline void U2GS_RequestEnterMap(int64_t /*mapId*/ = 0) { notBuilt(); }  // 0: back to the main city

}  // namespace FBManager
