#pragma once
#include <cstdint>

#include "host/Callback.h"

// Where the player's own figure stands, and how it gets to other places of the loaded map.
namespace layer::LocalPlayer {

// A place on the map. Where servers and tables tell x and y, their y is this z.
struct Place {
  double x = 0, z = 0;
  bool operator==(const Place&) const = default;
};
Place place();
bool IsOnConvoyCar();  // a cart is carrying the figure somewhere

// `end` runs once the figure has arrived. It doesn't run if something stops it.
void MoveTo(Place place, Callback<> end = {});
void WalkTo(Place place, Callback<bool> end);  // `end` hears true on arrival, and false if something stops it
void MoveToPlayer(int64_t playerId, Callback<> end = {});
void FlyTo(Place place);                     // it is there at once
void SetLocalMoveTarget(int64_t monsterId);  // by its id in the tables: the figure goes there and fights it
void Stop();

}  // namespace layer::LocalPlayer
