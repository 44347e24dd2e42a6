#pragma once
#include "shared/growth/Growth/Seals.h"

// The runes of the player, one of the two lines of seals. What both lines have in common is in SoulsOrRunes.
namespace layer::RuneManager {

extern const SoulsOrRunes runes;

bool isRed();

bool isNeverRaised(int64_t uid);

void openScreen(int64_t page = 1, Callback<> back = {});  // 1: the main screen, 2: the one that raises levels

}  // namespace layer::RuneManager
