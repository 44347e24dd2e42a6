#pragma once
#include "shared/growth/Growth/Seals.h"

// Runes.
namespace layer::RuneManager {

extern const Seals runes;

bool isRed();

bool isUntouchedSpare(int64_t uid);

void openScreen(int64_t page = 1, Callback<> back = {});

}  // namespace layer::RuneManager
