#pragma once
#include <string_view>

#include "host/Callback.h"

namespace layer {

// What the server sends may come before the player stands anywhere, as at login, or on the way through one map to the
// next: a screen that it opens waits until a map has loaded. A newer call of that kind takes the place of one that waits.
void onceOnMap(std::string_view kind, Callback<> call);

}  // namespace layer
