#pragma once
#include "shared/player/ServerValue.h"

namespace layer {

bool liesDead();  // the player is dead, and the host won't revive them by itself

// Revives the player: on the spot, if that is wanted and they can pay for it, otherwise as the map does it.
// It may be called each second: the request goes out only now and then.
void revive(bool onTheSpot);
bool canPayRevival();  // for being revived on the spot

inline constexpr ServerValue paidRevivals{valueOfToday, 7};  // how often the player has paid today

}  // namespace layer
