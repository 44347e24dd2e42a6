#pragma once
#include <cstdint>

// The button of the main screen for the place where the player stands.
namespace layer::SpotButtonManager {

// The player enters a place of that kind, and leaves it.
void showInMainMenu(int64_t kind);
void hideInMainMenu();

void pressSpotButton();

}  // namespace layer::SpotButtonManager
