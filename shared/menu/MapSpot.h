#pragma once
#include "core/Registered.h"

namespace layer {

// A kind of place on maps where the main screen offers the player a button. Its feature declares it, with the
// kind that such places have in the map's data:
//
//   const MapSpot gate{{.kind = 32, .press = askToGoOn, .stands = setAtGate}};
class MapSpot : public Registered<MapSpot> {
 public:
  struct Definition {
    int64_t kind = 0;
    void (*press)() = nullptr;   // opens a screen, which has to hide others itself
    bool (*isOpen)() = nullptr;  // if it returns false, there is no button
    // Called when the player comes to the place, and when they leave it.
    void (*stands)(bool isThere) = nullptr;
  };
  explicit MapSpot(Definition definition, std::source_location at = std::source_location::current())
      : Registered(at), definition(definition) {}

  const Definition definition;
};

}  // namespace layer
