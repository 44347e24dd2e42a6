#pragma once
#include "app/Character.h"

namespace layer {

// How long the player's figure can still go on gaining by itself.
int64_t idleSeconds(const Character& who);
void lengthenIdling(Character& who, int64_t seconds);

}  // namespace layer
