#pragma once
#include <cstdint>

#include "core/notBuilt.h"
#include "core/str.h"

namespace HolyWingsManager {

inline bool IsHolyWing(int64_t /*rarity*/) { return notBuilt(); }
inline std::string GetWingLevelStr(int64_t level) { return str("Lv.", level); }
inline int64_t CurrWearHolyWing() { return notBuilt(); }  // 0 without one

}  // namespace HolyWingsManager
