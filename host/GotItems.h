#pragma once
#include <cstdint>
#include <string>

// What the host adds when the player is told of their gains.
namespace layer::ScriptCallHost {

std::string GetLoadingString(int64_t level);  // a line for players of that level
void OpenSharePanel(int64_t itemId);          // to tell friends of it, outside the game

}  // namespace layer::ScriptCallHost
