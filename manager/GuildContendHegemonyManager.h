#pragma once
#include "core/notBuilt.h"

namespace GuildContendHegemonyManager {

inline void GetFirstAndSecondOpenSeverDay() { notBuilt(); }

}  // namespace GuildContendHegemonyManager
