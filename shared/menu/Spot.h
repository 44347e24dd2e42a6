#pragma once
#include "core/Listed.h"

namespace layer {

// A place on the map where the main screen offers a button, told by the feature that it belongs to, by its
// kind in the map's data:
//
//   const Spot gate{{.kind = 32, .press = askToGoOn, .stands = setAtGate}};
class Spot : public Listed<Spot> {
 public:
  struct Told {
    int64_t kind = 0;
    void (*press)() = nullptr;               // what opens makes room for itself
    bool (*isOpen)() = nullptr;              // else there is no button
    void (*stands)(bool isThere) = nullptr;  // hears whether the player stands there, and is left for good
  };
  explicit Spot(Told told, std::source_location at = std::source_location::current())
      : Listed(at), told(told) {}

  const Told told;
};

}  // namespace layer
