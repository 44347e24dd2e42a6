#pragma once
#include "shared/growth/Growth/Seals.h"

// Souls.
namespace layer::SoulManager {

extern const Seals souls;

bool isRed();

bool isUntouchedSpare(int64_t uid);

void makeRoomForMail();

void openScreen(int64_t page = 1, Callback<> back = {});

}  // namespace layer::SoulManager
