#pragma once
#include "core/Registered.h"

namespace layer {

// An event that changes what many screens show: whatever shows is drawn anew. Whoever raises it tells so in its own
// source:
//
//   const RedrawEvent bags{itemsChanged, RedrawEvent::nextFrame};
struct RedrawEvent : Registered<RedrawEvent> {
  enum When {
    atOnce,
    nextFrame,  // it comes often at once
    often,      // the same, but no more than four times a second: it never stops coming
    asOpened    // at once, and enable() runs again: what the screen had asked for is yesterday's
  };
  RedrawEvent(std::string_view event, When when, std::source_location at = std::source_location::current())
      : Registered(at), event(event), when(when) {}

  const std::string_view event;
  const When when;
};

}  // namespace layer
