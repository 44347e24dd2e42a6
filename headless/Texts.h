#pragma once
#include <set>
#include <string>
#include <string_view>
#include <vector>

// The game's texts by key, from all files of data/texts. Each line is a key, a tab and the text, in which
// "\n" breaks the line.
namespace layer::headless {

std::set<std::string> textKeys();  // the keys in these files
void setText(std::string_view key, std::string_view text);
// Keys without a text, which the player has read instead. Whoever has read the list may clear it.
std::vector<std::string>& textless();

}  // namespace layer::headless
