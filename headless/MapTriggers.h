#pragma once
#include <cstdint>

namespace layer::headless {

// The player comes to a place of the map that has a button on the main screen, and leaves it.
void standAt(int64_t kind, int64_t dungeonId = 0);
void walkOn();
int64_t placeKind();  // where the player stands; 0: at no such place

}  // namespace layer::headless
