#pragma once
#include <cstdint>
#include <string>

#include "config/Table.h"
#include "schema/PlayerInfo.h"

// How far the player's fate and cloak have come.
namespace layer::CommonUI {

bool hasFateStone();                                   // the player holds a stone of fate
LookupResult<FateLevelRow> nextFateLevel(int64_t id);  // after the last one: that again
std::string cloakText(int64_t career, int64_t cloakLevel);

}  // namespace layer::CommonUI
