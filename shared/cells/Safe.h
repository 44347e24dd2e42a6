#pragma once
#include "core/safeText.h"

namespace layer::Markup {

// A line that another player has written, with no markup left but colours. Names have been through this
// already.
inline std::string safe(std::string_view text) { return safeText(text); }

}  // namespace layer::Markup
