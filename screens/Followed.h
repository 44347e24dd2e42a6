#pragma once
#include "core/Listed.h"

namespace layer {

// An event that changes what many screens show: whatever shows is drawn anew. Whoever raises it tells so in its own
// source:
//
//   const Followed bags{itemsChanged, Followed::nextFrame};
struct Followed : Listed<Followed> {
  enum When {
    atOnce,
    nextFrame,  // it comes often at once
    often,      // the same, but no more than four times a second: it never stops coming
    asOpened    // at once, and enable() runs again: what the screen had asked for is yesterday's
  };
  Followed(std::string_view event, When when, std::source_location at = std::source_location::current())
      : Listed(at), event(event), when(when) {}

  const std::string_view event;
  const When when;
};

}  // namespace layer
