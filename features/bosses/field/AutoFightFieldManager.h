#pragma once

// Fields where the player's figure fights by itself. openScreen() shows the world map, which leads there.
namespace layer::AutoFightFieldManager {

void openScreen();

}  // namespace layer::AutoFightFieldManager
