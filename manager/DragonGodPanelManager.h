#pragma once
#include <cstdint>

#include "core/notBuilt.h"
#include "manager/PropertyList.h"

namespace DragonGodPanelManager {

inline bool bGodActivedByCfgId(int64_t /*id*/) { return notBuilt(); }
inline PropertyList GetDragonBaseAttribute(int64_t /*attributeId*/) { return notBuilt(); }

}  // namespace DragonGodPanelManager
