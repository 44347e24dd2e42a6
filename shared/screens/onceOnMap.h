#pragma once
#include <string_view>

#include "host/Callback.h"

namespace layer {

// Runs the call once the player is on a map that has loaded; a newer call of the same kind replaces one that
// still waits. For screens that news of the server opens: that may come at the login, or on the way from one
// map to another.
void onceOnMap(std::string_view kind, Callback<> call);

}  // namespace layer
