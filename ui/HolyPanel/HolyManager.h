#pragma once
#include <cstdint>

#include "core/notBuilt.h"
#include "manager/PropertyList.h"

namespace HolyManager {

inline bool GetTargetHolyActive(int64_t /*id*/) { return notBuilt(); }
inline void UpdateRedPoint(int64_t /*kind*/) { notBuilt(); }
inline PropertyList GetHolyBaseAttribute(int64_t /*attributeId*/, double /*value*/) { return notBuilt(); }
inline double GetHolyBattleValue(int64_t /*id*/, int64_t /*level*/, int64_t /*breakLevel*/, int64_t /*star*/,
                                 int64_t /*awakening*/) {
  return notBuilt();
}

}  // namespace HolyManager
