#pragma once
#include "app/Commands.h"
#include "tools/walk/buttonsAndScreens.h"

// Fingers that are quicker than the eye: two taps, 0.2 s apart.
namespace layer::walk {

// On the same place, where the first one's answer has come meanwhile.
void tapTwice(Commands& game, const Button& button);
// On two buttons, ahead of any answer.
void tapBoth(Commands& game, const Button& one, const Button& other);
// On the back key, from a window above that screen.
void goBackTwice(Commands& game, const std::string& screen);

}  // namespace layer::walk
