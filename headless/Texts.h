#pragma once
#include <string_view>

// The texts by key: all files of data/texts, each line a key, a tab and its text ("\n" breaks a line).
namespace headless {

void setText(std::string_view key, std::string_view text);

}  // namespace headless
