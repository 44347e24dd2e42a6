#pragma once
#include <cstdint>

// Rewards that tables tell by the player's level: kind 1 is the value itself, kind 2 so many times what the
// level gives.
namespace layer::levelShare {

int64_t money(int64_t kind, int64_t value);

enum LevelExperience : int64_t { standard = 1, arena, monster };  // a monster's is that of its parameter
int64_t experience(int64_t kind, int64_t of, int64_t parameter, int64_t value);

}  // namespace layer::levelShare
