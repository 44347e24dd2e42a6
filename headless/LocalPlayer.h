#pragma once
#include <map>
#include <string>

namespace layer::headless::localPlayer {

// The latest values that the player's figure was given, by the attribute's name. "Guard" is its guardian,
// "CharaSuitLevel" its suit, and a name such as "12" a base property by the server's number.
const std::map<std::string, int64_t, std::less<>>& props();

std::string title();  // what stands above the figure's head: name, guild and partner

}  // namespace layer::headless::localPlayer
