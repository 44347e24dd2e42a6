#pragma once
#include <string_view>

#include "headless/PlayerView.h"
#include "headless/Screens.h"

using namespace layer;

// Taps at once, like the second half of a double tap. Game::press() waits until the player can have read the
// button.
inline void tapAgain(std::string_view screen, std::string_view path) {
  headless::tapAgain(headless::find(headless::findScreen(screen), path));
}
