#pragma once
#include <cstdint>
#include <string_view>

// The layers of the camera on which screens stand. A higher one covers the others.
namespace layer::UILayers {

void moveTo(std::string_view screen, int64_t layer);  // now, and each time that it opens
bool isAnyOpen(int64_t chain);                        // a screen on that chain shows

}  // namespace layer::UILayers
