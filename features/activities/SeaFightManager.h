#pragma once
#include <cstdint>
#include <string>

// The sea fight, with rooms and maps of its own. The game doesn't have it so far: it is locked, and nobody is
// in it.
namespace layer::SeaFightManager {

inline constexpr int64_t functionId = 312;

inline bool IsLock() { return true; }
inline bool RoomPanelIsOpen() { return false; }
inline bool ShowMainMenuRedPoint() { return false; }
inline std::string GetStr(int64_t /*index*/) { return {}; }  // the texts of its screens
inline int64_t mapAI() { return 0; }

// The player may be in another team now. The check tells them why not.
inline bool EnterOtherTeamCheck(bool /*showNotice*/ = true) { return true; }

}  // namespace layer::SeaFightManager
