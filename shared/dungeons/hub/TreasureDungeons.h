#pragma once
#include <cstdint>

#include "core/List.h"
#include "host/Callback.h"

// The treasure dungeons.
namespace layer::TreasureDungeons {

void openScreen(Callback<> back = {}, int64_t dungeonId = 0);  // without a way back the last one stays
void allowChallenges(const List<int64_t>& ids);                // these may be challenged

}  // namespace layer::TreasureDungeons
