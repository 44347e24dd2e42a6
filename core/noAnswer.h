#pragma once
#include <string_view>

namespace message {

// The event: an answer may not come any more, since the server has refused something without telling what, or the
// connection was lost. Whoever waits to open a screen leads the player back to where they asked for it; an answer
// to another request would open it later.
inline constexpr std::string_view noAnswer = "NoAnswer";

}  // namespace message
