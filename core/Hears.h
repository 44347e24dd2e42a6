#pragma once
#include "core/Listed.h"
#include "core/handler.h"

namespace layer {

// What hears an event for good, told at namespace scope; it lives through each new start of the layer:
//
//   const Hears level{"Player_OnLevelChange", refreshPillDots};
//
// It hears ahead of whoever subscribes later.
class Hears : public Listed<Hears> {
 public:
  Hears(std::string_view event, void (*hears)(), std::source_location at = std::source_location::current())
      : Listed(at), event(event), handler(reinterpret_cast<void*>(hears), [](void* function, const Value&) {
          reinterpret_cast<void (*)()>(function)();
        }) {}
  Hears(
      std::string_view event, void (*hears)(const Value&),
      std::source_location at = std::source_location::current())
      : Listed(at), event(event), handler(hears) {}

  const std::string_view event;
  const iochandler::Handler handler;
};

}  // namespace layer
