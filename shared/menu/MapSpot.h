#pragma once
#include "core/Registered.h"

namespace layer {

// A place on the map where the main screen offers a button, told by the feature that it belongs to, by its
// kind in the map's data:
//
//   const MapSpot gate{{.kind = 32, .press = askToGoOn, .stands = setAtGate}};
class MapSpot : public Registered<MapSpot> {
 public:
  struct Definition {
    int64_t kind = 0;
    void (*press)() = nullptr;               // what opens makes room for itself
    bool (*isOpen)() = nullptr;              // else there is no button
    void (*stands)(bool isThere) = nullptr;  // hears whether the player stands there, and is left for good
  };
  explicit MapSpot(Definition definition, std::source_location at = std::source_location::current())
      : Registered(at), definition(definition) {}

  const Definition definition;
};

}  // namespace layer
