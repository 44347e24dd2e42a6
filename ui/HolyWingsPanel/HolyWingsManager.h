#pragma once
#include <cstdint>

#include "core/notBuilt.h"

namespace HolyWingsManager {

inline bool IsHolyWing(int64_t /*rarity*/) { return notBuilt(); }
inline int64_t CurrWearHolyWing() { return notBuilt(); }  // 0 without one

}  // namespace HolyWingsManager
