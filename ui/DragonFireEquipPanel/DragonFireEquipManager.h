#pragma once
#include "core/notBuilt.h"

namespace DragonFireEquipManager {

inline void DragonSourcePowerCoinIsChange() { notBuilt(); }
inline void DragonFireCreamCoinIsChange() { notBuilt(); }

}  // namespace DragonFireEquipManager
