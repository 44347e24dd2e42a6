#pragma once
#include <cstdint>

#include "core/List.h"
#include "host/Callback.h"

// The treasure dungeons of the story's screen. Those for groups are in HoardManager.
namespace layer::TreasureDungeons {

// `back` is called once the player has closed the screen; without it, that of the last call.
void openScreen(Callback<> back = {}, int64_t dungeonId = 0);
void allowChallenges(const List<int64_t>& ids);  // the player may enter these dungeons, and all of lower ids

}  // namespace layer::TreasureDungeons
