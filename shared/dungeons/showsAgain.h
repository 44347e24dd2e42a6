#pragma once
#include "host/Callback.h"

namespace layer {

// When a lost connection is back, the map loads anew, without its screens. If the fight there is over, the
// player then needs the screen with its result to get out: this says how to show it again. Only the last call
// counts, until the player leaves the map. A FightEndPanel does this by itself.
//
//   void showEnd(const End& end) {
//     showsAgain([=] { showEnd(end); });
void showsAgain(Callback<> showEnd);

}  // namespace layer
