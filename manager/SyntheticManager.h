#pragma once
#include <cstdint>

#include "core/List.h"
#include "core/notBuilt.h"

namespace SyntheticManager {

inline void RefreshRedPointData_ByIndexList(const List<int64_t>& /*groups*/) { notBuilt(); }

}  // namespace SyntheticManager
