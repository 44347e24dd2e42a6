#pragma once
#include <cstdint>

// The button that the main screen offers at certain places of a map (MapSpot).
namespace layer::SpotButtonManager {

// The engine calls these when the player comes to a place of that kind, and when they leave it.
void showInMainMenu(int64_t kind);
void hideInMainMenu();

void pressSpotButton();

}  // namespace layer::SpotButtonManager
