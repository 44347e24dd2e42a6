#pragma once
#include "headless/Widgets.h"

// What a player would see wrong though every text is right: each is an error in the log.
namespace layer::headless {

inline constexpr std::string_view unknownPicture = "?";                 // of a table that tells none
std::string judgedPicture(const Widget& image, std::string_view path);  // as the image keeps it
void judgeTexture(const Widget& image, std::string_view path);
void putOnLayer(Widget& node, int64_t renderLayer);  // with all below it
// Images without a picture, effects and models beneath their own screen.
void findFaults();

}  // namespace layer::headless
