#pragma once
#include "core/notBuilt.h"
#include "schema/PlayerInfo.h"

namespace MountManager {

// What a mount adds right now, and the bonds that it is part of.
inline void setRealTimeBattleProp(int64_t /*mountId*/, const List<msg::BattleProp>&) { notBuilt(); }
inline void setFetterIDList(int64_t /*mountId*/, const List<int64_t>&, bool /*changed*/) { notBuilt(); }

}  // namespace MountManager
