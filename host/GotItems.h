#pragma once
#include <cstdint>
#include <string>

// For the screen that tells the player what they got.
namespace layer::ScriptCallHost {

std::string GetLoadingString(int64_t level);  // a hint for players of that level
void OpenSharePanel(int64_t itemId);          // for telling friends about it, outside the game

}  // namespace layer::ScriptCallHost
