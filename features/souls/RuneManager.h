#pragma once
#include "shared/growth/Growth/Seals.h"

// Runes.
namespace layer::RuneManager {

extern const SoulsOrRunes runes;

bool isRed();

bool isNeverRaised(int64_t uid);

void openScreen(int64_t page = 1, Callback<> back = {});

}  // namespace layer::RuneManager
