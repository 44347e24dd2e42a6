#pragma once
#include "shared/growth/Growth/Seals.h"

// Souls.
namespace layer::SoulManager {

extern const SoulsOrRunes souls;

bool isRed();

bool isNeverRaised(int64_t uid);

void makeRoomForMail();

void openScreen(int64_t page = 1, Callback<> back = {});

}  // namespace layer::SoulManager
