#pragma once
#include <cstdint>
#include <string>

#include "core/notBuilt.h"

// The sea fight. It has rooms and maps of its own.
namespace SeaFightManager {

inline bool IsLock() { return notBuilt(); }
inline bool RoomPanelIsOpen() { return notBuilt(); }
inline std::string GetStr(int64_t /*index*/) { return notBuilt(); }  // the texts of its screens
inline bool IsInSeaFightCopy() { return notBuilt(); }
inline int64_t mapAI() { return notBuilt(); }

// The player may be in another team now. The check tells them why not.
inline bool EnterOtherTeamCheck(bool /*showNotice*/ = true) { return true; }

}  // namespace SeaFightManager
