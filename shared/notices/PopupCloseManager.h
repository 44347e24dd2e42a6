#pragma once

// One call that a feature leaves here: it runs once the next card of a gained item and its film have ended.
namespace layer::PopupCloseManager {

void runCallback();

}  // namespace layer::PopupCloseManager
