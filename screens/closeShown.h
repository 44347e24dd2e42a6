#pragma once

// For dialogs that close with the screen below them: those that the player had left on an earlier visit still come back.
template <class... Cards>
void closeShown(const Cards&... dialogs) {
  ((dialogs.isOpen() ? dialogs.Close() : void()), ...);
}
