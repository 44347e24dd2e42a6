#pragma once
#include "app/Commands.h"
#include "tools/walk/buttonsAndScreens.h"

// Tests two taps that follow each other in 0.2 s, which is too short to read anything.
namespace layer::walk {

// On the same place, once the answer to the first tap has come.
void tapTwice(Commands& game, const Button& button);
// On two buttons, before any answer has come.
void tapBoth(Commands& game, const Button& one, const Button& other);
// On the back key, while a window covers that screen.
void goBackTwice(Commands& game, const std::string& screen);

}  // namespace layer::walk
