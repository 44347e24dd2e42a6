#pragma once
#include "core/safeText.h"

namespace layer::Markup {

// For lines that other players wrote. Their names come without markup.
inline std::string safe(std::string_view text) { return safeText(text); }

}  // namespace layer::Markup
