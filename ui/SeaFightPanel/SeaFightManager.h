#pragma once
#include <cstdint>

#include "core/notBuilt.h"

// The sea fight. It has rooms and maps of its own.
namespace SeaFightManager {

inline bool IsLock() { return notBuilt(); }
inline bool RoomPanelIsOpen() { return notBuilt(); }
inline bool IsInSeaFightCopy() { return notBuilt(); }
inline int64_t mapAI() { return notBuilt(); }

// The player may be in another team now. The check tells them why not.
inline bool EnterOtherTeamCheck(bool /*showNotice*/ = true) { return true; }

}  // namespace SeaFightManager
