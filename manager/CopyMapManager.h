#pragma once
#include <cstdint>

#include "core/notBuilt.h"

namespace CopyMapManager {

inline void U2GS_GetChapterConqInfo(int64_t /*chapter*/) { notBuilt(); }

}  // namespace CopyMapManager
