#pragma once
#include "core/Registered.h"
#include "core/eventHub.h"

namespace layer {

// What hears an event for good, told at namespace scope; it lives through each new start of the layer:
//
//   const EventHandler level{"Player_OnLevelChange", refreshPillDots};
//
// It hears ahead of whoever subscribes later.
class EventHandler : public Registered<EventHandler> {
 public:
  EventHandler(
      std::string_view event, void (*hears)(), std::source_location at = std::source_location::current())
      : Registered(at),
        event(event),
        handler(reinterpret_cast<void*>(hears), [](void* function, const Value&) {
          reinterpret_cast<void (*)()>(function)();
        }) {}
  EventHandler(
      std::string_view event, void (*hears)(const Value&),
      std::source_location at = std::source_location::current())
      : Registered(at), event(event), handler(hears) {}

  const std::string_view event;
  const eventHub::Handler handler;
};

}  // namespace layer
