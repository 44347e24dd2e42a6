#pragma once
#include "core/List.h"
#include "core/Registered.h"
#include "host/Callback.h"

namespace layer {

// Jumps whose target is chosen only when the player jumps, such as a boss of their level. The feature for
// each Type of the table SpecialJump opens it:
//
//   const SpecialTarget bosses{3, [](const SpecialTarget::Way& way) { ... }};
class SpecialTarget : public Registered<SpecialTarget> {
 public:
  struct Target {
    int64_t map = 0, boss = 0;
  };
  struct Way {
    int64_t dungeonId = 0;  // chosen by the caller
    List<Target> targets = {};
    Callback<> leave = {}, back = {};
  };

  SpecialTarget(
      int64_t type, void (*open)(const Way&), std::source_location at = std::source_location::current())
      : Registered(at), type(type), open(open) {}

  const int64_t type;
  void (*const open)(const Way&);
};

}  // namespace layer
