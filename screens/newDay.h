#pragma once
#include "core/Subscription.h"

namespace layer {

// For enable(): it runs again, since a day has begun while the screen shows. What it asks the server it asks anew; what
// opens, sounds or stands there has done so.
bool isNewDay();

namespace detours {
[[nodiscard]] Subscription keepCovered();  // for the ground: what screens hide stays hidden meanwhile
}

}  // namespace layer
