#pragma once
#include <cstdint>
#include <string>

#include "core/notBuilt.h"

namespace VipMainManager {

inline std::string GetStrCfg(int64_t /*index*/) { return notBuilt(); }  // the texts of the VIP screens

}  // namespace VipMainManager
