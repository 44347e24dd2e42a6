#pragma once

// Fields where the player's figure fights by itself. The world map leads there.
namespace layer::AutoFightFieldManager {

void openScreen();

}  // namespace layer::AutoFightFieldManager
