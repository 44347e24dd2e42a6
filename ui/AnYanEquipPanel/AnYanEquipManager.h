#pragma once
#include "core/notBuilt.h"

namespace AnYanEquipManager {

inline bool PanelIsOpen() { return notBuilt(); }
inline void UpdatePosForgeRedPoint(bool /*mainMenuToo*/) { notBuilt(); }

}  // namespace AnYanEquipManager
