#pragma once
#include <cstdint>
#include <string_view>

// The first fight against the flame demon, which teaches the trial: beside players whom the host plays,
// without the server.
namespace layer::FlameDemonGuide {

inline constexpr int64_t demon = 1305006;  // the monster

void enterMap();

// Unfolds what stands beside the fight.
void unfoldBattlePanel();
inline constexpr std::string_view unfolds = "BattleScenceTeamPanel_SetIsOpenPanel";

}  // namespace layer::FlameDemonGuide
