#pragma once
#include "shared/player/ServerValue.h"

namespace layer {

bool liesDead();  // the player, and the engine doesn't have them get up

// A player who died in a hunt gets up again: on the spot, if they want to pay for that and can, else as the map
// has it. Asked for once, and again after a while.
void revive(bool onTheSpot);
bool canPayRevival();  // on the spot

inline constexpr ServerValue paidRevivals{valueOfToday, 7};  // of today

}  // namespace layer
