#pragma once
#include <cstdint>

// Whether the player may use a function of the game. A switch is one that the server turns it on and off
// with, by its number plus 80 as the tables have it; 0 is none.
bool IsOpenFunction(int64_t functionId, int64_t switchNumber = 0);

// Whether the player's level is enough for a dungeon.
bool IsMatchEnterMap(int64_t mapId);
