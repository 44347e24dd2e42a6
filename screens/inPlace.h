#pragma once
#include <cstdint>
#include <string_view>

namespace layer {

// Only screens/ calls it. When the player comes back to a screen that has to open anew: the key of the one
// that they had left, for restoring its choices. What features keep for it (screens/VisitState.h) is restored
// by this call. 0: there is nothing to restore.
namespace detours {
uint64_t inPlaceOf(std::string_view screen);
}

}  // namespace layer
