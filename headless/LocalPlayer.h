#pragma once
#include <map>
#include <string>

namespace layer::headless::localPlayer {

// What the figure was last given, by the name of the attribute; "Guard" is its guardian, "CharaSuitLevel" its
// suit, and a number stands for the base property that the server calls so.
const std::map<std::string, int64_t, std::less<>>& props();

std::string title();  // what stands above its head: name, guild and partner

}  // namespace layer::headless::localPlayer
