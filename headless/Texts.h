#pragma once
#include <set>
#include <string>
#include <string_view>
#include <vector>

// The texts by key: all files of data/texts, each line a key, a tab and its text ("\n" breaks a line).
namespace layer::headless {

std::set<std::string> textKeys();  // of the files
void setText(std::string_view key, std::string_view text);
std::vector<std::string>& textless();  // keys that showed themselves; whoever has read them may clear them

}  // namespace layer::headless
