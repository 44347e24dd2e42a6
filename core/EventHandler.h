#pragma once
#include "core/Registered.h"
#include "core/eventHub.h"

namespace layer {

// Calls a function whenever an event is raised, for as long as the program runs, also after the layer has
// started anew. It stands at namespace scope:
//
//   const EventHandler level{"Player_OnLevelChange", refreshPillDots};
//
// It runs ahead of all handlers that subscribe later.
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
