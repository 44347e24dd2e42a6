#pragma once
#include <string>
#include <string_view>

namespace layer::ConfigTexts {

// The text of that key; the fallback when there is none or it is empty.
std::string textOfKey(std::string_view key, std::string_view fallback = {});

}  // namespace layer::ConfigTexts
