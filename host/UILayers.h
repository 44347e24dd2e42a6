#pragma once
#include <cstdint>
#include <string_view>

// The layers of the camera that screens stand on: the higher ones cover the others.
namespace layer::UILayers {

void moveTo(std::string_view screen, int64_t layer);  // now, and whenever it opens
bool isAnyOpen(int64_t chain);                        // a screen of that chain shows

}  // namespace layer::UILayers
