#pragma once
#include <cstdint>
#include <string_view>

// What makes the player stronger in a guided fight, which the server doesn't know of: it is free.
namespace layer::GuidedInspireManager {

inline constexpr std::string_view revivalsChanged = "OnYanmoReviveChange_Guide";

void reset();  // in each new fight

bool isHere();  // the guided fight against the flame demon

int64_t timesInspired(int64_t column);  // how often: 1 left, 2 right
void inspire(int64_t column);
void countRevival();  // the player was revived
int64_t revivals();
void markButtonSeen();    // the guide has shown the player where it is
int64_t damagePercent();  // in percent

}  // namespace layer::GuidedInspireManager
