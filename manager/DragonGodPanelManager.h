#pragma once
#include <cstdint>

#include "core/notBuilt.h"

namespace DragonGodPanelManager {

inline bool bGodActivedByCfgId(int64_t /*id*/) { return notBuilt(); }

}  // namespace DragonGodPanelManager
