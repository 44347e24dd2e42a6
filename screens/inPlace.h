#pragma once
#include <cstdint>
#include <string_view>

namespace layer {

// For the ground: the key of the screen that the player had left, where another opens in its place as they come back.
// What its feature keeps for it is then as they had left it. 0: none.
namespace detours {
uint64_t inPlaceOf(std::string_view screen);
}

}  // namespace layer
