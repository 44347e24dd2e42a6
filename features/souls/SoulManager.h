#pragma once
#include "shared/growth/Growth/Seals.h"

// The souls of the player, one of the two lines of seals. What both lines have in common is in SoulsOrRunes.
namespace layer::SoulManager {

extern const SoulsOrRunes souls;

bool isRed();

bool isNeverRaised(int64_t uid);

// For a mail whose souls don't fit into the bag: resolves poor ones, or says that the bag is full.
void makeRoomForMail();

void openScreen(int64_t page = 1, Callback<> back = {});  // 1: the main screen, 2: the one that raises levels

}  // namespace layer::SoulManager
