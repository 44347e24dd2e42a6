#pragma once
#include <cstdint>

#include "core/notBuilt.h"

namespace FirstOrDayRechargeManager {

inline int64_t DayRechargeAmount() { return notBuilt(); }  // the diamonds bought today

}  // namespace FirstOrDayRechargeManager
