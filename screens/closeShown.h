#pragma once
#include "screens/Screen.h"
#include "screens/VisitListener.h"

namespace layer {

// Closes dialogs together with the screen below them, also while they load or something covers them. Those
// that the player had left on an earlier visit stay, and come back with it.
template <class... Cards>
void closeShown(const Cards&... dialogs) {
  auto isLeft = [](const auto& dialog) {
    return dialog.isThere() && !dialog.isOpen() && !isCovered(ScriptCallHost::FindUISceneByName(dialog.name));
  };
  ((isLeft(dialogs) ? void() : dialogs.Close()), ...);
}

}  // namespace layer
