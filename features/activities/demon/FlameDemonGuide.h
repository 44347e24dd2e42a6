#pragma once
#include <cstdint>
#include <string_view>

// The fight that teaches a new player the trial of the flame demon. The host plays the other fighters and
// ranks them, not the server.
namespace layer::FlameDemonGuide {

inline constexpr int64_t demon = 1305006;  // the id of the monster

void enterMap();

// Unfolds the team's panel beside the fight, which hears this event.
void unfoldBattlePanel();
inline constexpr std::string_view unfolds = "BattleScenceTeamPanel_SetIsOpenPanel";

}  // namespace layer::FlameDemonGuide
