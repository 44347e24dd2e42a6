#pragma once
#include "headless/Widgets.h"

// Checks how screens would be drawn: images without a picture, and effects or models hidden behind their own
// screen. No text shows such faults, so each is logged as an error.
namespace layer::headless {

inline constexpr std::string_view unknownPicture = "?";  // a picture whose name no table here tells
// Checks a picture that an image gets, and returns the path as the image keeps it.
std::string judgedPicture(const Widget& image, std::string_view path);
void judgeTexture(const Widget& image, std::string_view path);
void putOnLayer(Widget& node, int64_t renderLayer);  // also all nodes below it
// Looks at all that has come into view since the last call.
void findFaults();

}  // namespace layer::headless
