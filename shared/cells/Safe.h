#pragma once
#include "core/safeText.h"

namespace layer::Markup {

// Takes the markup out of a line that another player has written. Players' names arrive without any.
inline std::string safe(std::string_view text) { return safeText(text); }

}  // namespace layer::Markup
