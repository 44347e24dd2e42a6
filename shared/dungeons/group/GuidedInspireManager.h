#pragma once
#include <cstdint>
#include <string_view>

// Inspiration makes the player stronger for the rest of a fight. In a guided fight it is free, and
// the server knows nothing of it.
namespace layer::GuidedInspireManager {

inline constexpr std::string_view revivalsChanged = "OnYanmoReviveChange_Guide";

void reset();  // called as each fight begins

bool isHere();  // whether the player is in the guided fight, against the flame demon

int64_t timesInspired(int64_t column);  // how often it was taken in a column: 1 left, 2 right
void inspire(int64_t column);
void countRevival();  // the player was revived
int64_t revivals();
void markButtonSeen();    // the guide has shown the player the button for it
int64_t damagePercent();  // 100: as much damage as without inspiration

}  // namespace layer::GuidedInspireManager
