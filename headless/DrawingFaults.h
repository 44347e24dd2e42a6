#pragma once
#include "headless/Widgets.h"

// Checks how screens would be drawn: images without a picture, effects or models hidden behind their own
// screen, buttons that can't be pressed but look as if they could, and animations of what is hidden. No text
// shows such faults, so each is logged as an error.
namespace layer::headless {

inline constexpr std::string_view unknownPicture = "?";  // a picture whose name no table here tells
// Checks a picture that an image gets, and returns the path as the image keeps it.
std::string judgedPicture(const Widget& image, std::string_view path);
void judgeTexture(const Widget& image, std::string_view path);
void judgeButton(const Widget& button);              // that can't be pressed any more
void judgeAnimation(const Widget& node);             // that is to play one now
void putOnLayer(Widget& node, int64_t renderLayer);  // also all nodes below it
// Looks at all that has come into view since the last call.
void findFaults();

}  // namespace layer::headless
