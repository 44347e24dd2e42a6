#pragma once

// What a feature wants done once the next card of a gained item has closed and the item's film has ended.
namespace layer::PopupCloseManager {

void runCallback();

}  // namespace layer::PopupCloseManager
