#pragma once
#include <map>
#include <string>

namespace headless::localPlayer {

// What the figure was last given, by the name of the attribute; "Guard" is its guardian, "CharaSuitLevel" its
// suit, and a number stands for the base property that the server calls so.
const std::map<std::string, int64_t, std::less<>>& props();
const std::string& guildName();

std::string title();  // what stands above its head: name, guild and partner

void setGuide(int64_t id);  // that runs for the player
void setLoading(bool loads);

}  // namespace headless::localPlayer
