#pragma once
#include <cstdint>

// Rewards of which a table gives a kind and a value. Kind 1: the value is the reward. Kind 2: it is
// multiplied by what the player's level gives.
namespace layer::levelShare {

int64_t money(int64_t kind, int64_t value);

// Which experience of the player's level is meant. Of monsters there are four sorts: `parameter` is 1 to 4.
enum LevelExperience : int64_t { standard = 1, arena, monster };
int64_t experience(int64_t kind, int64_t of, int64_t parameter, int64_t value);

}  // namespace layer::levelShare
