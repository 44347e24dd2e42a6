#pragma once
#include <cstdint>

#include "core/notBuilt.h"

namespace HolyWingsManager {

inline int64_t CurrWearHolyWing() { return notBuilt(); }  // 0 without one

}  // namespace HolyWingsManager
