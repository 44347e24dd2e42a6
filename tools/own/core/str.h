#pragma once
#include <string_view>

// The layer's headers have a core/str.h as well, and mustn't take this one for it.
std::string_view trimmed(std::string_view text);
