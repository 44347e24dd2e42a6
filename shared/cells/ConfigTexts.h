#pragma once
#include <string>
#include <string_view>

namespace layer::ConfigTexts {

// The text of this key, or the fallback if the key has none.
std::string textOfKey(std::string_view key, std::string_view fallback = {});

}  // namespace layer::ConfigTexts
