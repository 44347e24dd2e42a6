#pragma once
#include <cstdint>
#include <string>
#include <string_view>

#include "core/notBuilt.h"
#include "host/Callback.h"
#include "screens/Screen.h"

// What an entry of a promotion or a season's task asks for, and where the player can do it.
struct Condition {
  int64_t id = 0, target = 0, param = 0, limitKind = 0;
};
struct ConditionWay {
  std::string tip = {};
  Callback<> go = {};  // it may lead nowhere
};
inline ConditionWay GetTipsAndGoFunc(
    const Condition&, std::string_view /*prefix*/, std::string_view /*suffix*/, const WayBack& /*around*/) {
  return notBuilt();
}
