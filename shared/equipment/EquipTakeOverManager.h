#pragma once
#include <cstdint>

// The screen on which a fresh piece of equipment takes over what was done to another one.
namespace layer::EquipTakeOverManager {

void openTakeOver(int64_t from, int64_t to);  // the ids of the two pieces

}  // namespace layer::EquipTakeOverManager
