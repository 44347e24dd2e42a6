#pragma once
#include "app/Character.h"

namespace layer {

// The time for which the player's figure goes on by itself.
int64_t idleSeconds(const Character& who);
void lengthenIdling(Character& who, int64_t seconds);

}  // namespace layer
