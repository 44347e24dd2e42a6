#pragma once
#include <cstdint>

#include "core/List.h"
#include "host/Callback.h"

// The treasure dungeons of the story's screen. Those for groups are in HoardManager.
namespace layer::TreasureDungeons {

// Without `back`, the player goes where the last call of this has led them back to.
void openScreen(Callback<> back = {}, int64_t dungeonId = 0);
void allowChallenges(const List<int64_t>& ids);  // the player may enter these dungeons, and all of lower ids

}  // namespace layer::TreasureDungeons
