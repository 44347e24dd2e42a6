#pragma once
#include "core/notBuilt.h"

namespace GuardManager {

inline void SendGetGuardList() { notBuilt(); }

}  // namespace GuardManager
