#pragma once
#include "core/Subscription.h"

namespace layer {

// In enable(): it runs again only because a new day has begun while the screen shows. It asks the server
// anew, as always, but opens, plays and starts nothing a second time.
bool isNewDay();

namespace detours {
[[nodiscard]] Subscription keepCovered();  // only screens/ calls it: what is covered stays so
}

}  // namespace layer
