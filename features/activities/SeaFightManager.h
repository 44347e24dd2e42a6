#pragma once
#include <cstdint>
#include <string>

// The sea fight, with rooms and maps of its own. The game doesn't have it yet: these functions answer that it
// is locked, and that the player isn't in it.
namespace layer::SeaFightManager {

inline constexpr int64_t functionId = 312;

inline bool isLocked() { return true; }
inline bool roomPanelIsOpen() { return false; }
inline bool isRed() { return false; }
inline std::string panelText(int64_t /*index*/) { return {}; }  // the texts of its screens
inline int64_t mapAI() { return 0; }

// Whether the player may join or leave a team.
inline bool mayChangeTeam() { return true; }
inline bool mayChangeTeamOrSays() { return true; }

}  // namespace layer::SeaFightManager
