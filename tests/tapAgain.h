#pragma once
#include <string_view>

#include "headless/PlayerView.h"
#include "headless/Screens.h"

using namespace layer;

// By a finger that is quicker than the eye: a test's press waits until the button can have been read.
inline void tapAgain(std::string_view screen, std::string_view path) {
  headless::tapAgain(headless::find(headless::findScreen(screen), path));
}
