#pragma once
#include <string>
#include <string_view>

namespace CW {

// What another player wrote, a name or a line, for rich texts and terminals: of its tags only colours stay,
// and no control byte does.
std::string safe(std::string_view text);

}  // namespace CW
