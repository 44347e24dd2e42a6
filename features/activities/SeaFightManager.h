#pragma once
#include <cstdint>
#include <string>

// The sea fight, with rooms and maps of its own. The game doesn't have it so far: it is locked, and nobody is
// in it.
namespace layer::SeaFightManager {

inline constexpr int64_t functionId = 312;

inline bool isLocked() { return true; }
inline bool roomPanelIsOpen() { return false; }
inline bool isRed() { return false; }
inline std::string panelText(int64_t /*index*/) { return {}; }  // the texts of its screens
inline int64_t mapAI() { return 0; }

// The player may be in another team now. The check tells them why not.
inline bool mayChangeTeam(bool /*showNotice*/ = true) { return true; }

}  // namespace layer::SeaFightManager
