#pragma once
#include "core/notBuilt.h"

namespace LocalModeInspireManager {

inline void AddPlayerDeadNum() { notBuilt(); }  // the player was revived in the guided fight

}  // namespace LocalModeInspireManager
