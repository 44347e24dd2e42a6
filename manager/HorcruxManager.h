#pragma once
#include "core/notBuilt.h"

namespace HorcruxManager {

inline void CheckHaveSkillCanOpenRedPoint() { notBuilt(); }
inline void RefreshMainMenuRedPoint() { notBuilt(); }
inline void RefreshPilRedPoint() { notBuilt(); }

}  // namespace HorcruxManager
