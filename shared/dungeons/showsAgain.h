#pragma once
#include "host/Callback.h"

namespace layer {

// A lost connection has the map loaded anew, without its screens. Where its fight is over, this call then shows the end
// again, so that there is a way out. There is one such call, the last one; it ends with the map. A FightEndPanel needs
// none.
//
//   void showEnd(const End& end) {
//     showsAgain([=] { showEnd(end); });
void showsAgain(Callback<> showEnd);

}  // namespace layer
