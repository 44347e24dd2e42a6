#pragma once
#include <cstdint>

#include "core/notBuilt.h"
#include "manager/PropertyList.h"

namespace HolyManager {

inline bool GetTargetHolyActive(int64_t /*id*/) { return notBuilt(); }
inline void UpdateRedPoint(int64_t /*kind*/) { notBuilt(); }
inline PropertyList GetHolyBaseAttribute(int64_t /*attributeId*/, double /*value*/) { return notBuilt(); }

}  // namespace HolyManager
