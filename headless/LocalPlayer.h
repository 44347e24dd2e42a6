#pragma once
#include <map>
#include <string>

namespace headless::localPlayer {

// What the figure was last given, by the name of the attribute; "Guard" is its guardian.
const std::map<std::string, int64_t, std::less<>>& props();
const std::string& guildName();

}  // namespace headless::localPlayer
