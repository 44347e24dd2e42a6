#pragma once
#include "core/Registered.h"

namespace layer {

// An event that changes what many screens show: all that show are drawn anew. It is told in the source that
// raises it:
//
//   const RedrawEvent bags{itemsChanged, RedrawEvent::nextFrame};
struct RedrawEvent : Registered<RedrawEvent> {
  enum When {
    nextFrame,
    often,    // in the next frame, but at most four times a second: for events that never stop coming
    asOpened  // in the next frame; enable() runs again, as what the screen had asked the server is out of date
  };
  RedrawEvent(std::string_view event, When when, std::source_location at = std::source_location::current())
      : Registered(at), event(event), when(when) {}

  const std::string_view event;
  const When when;
};

}  // namespace layer
